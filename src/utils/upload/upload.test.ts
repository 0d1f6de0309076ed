/*
 * Runs the real `upload` with the transfer, video and canvas modules replaced by fakes, and reads
 * from its result which file was sent. Both fake encoders return the five bytes of `small`, so a
 * size of 5 means that the converted copy went out, while the original size means that the picked
 * file did. The last test watches the shared overlay list during two overlapping uploads.
 */
import { expect, test, vi } from 'vitest'
import { overlays } from '../feedback'
import upload from './upload'

/**
 * `vi.mock` is hoisted above ordinary constants, so its factories can use `send` only if
 * `vi.hoisted` creates it as early.
 */
const { send } = vi.hoisted(() => ({ send: vi.fn(async () => 200) }))
vi.mock('@/platform/transfer', () => ({ sendFile: send }))
vi.mock('@/platform/video', () => ({ reencode: async () => new File(['small'], 'a.mp4', { type: 'video/mp4' }) }))
vi.mock('@/platform/canvas', () => ({ redraw: async () => new File(['small'], 'a.jpg', { type: 'image/jpeg' }) }))

const credential = {
  AccessKeyId: 'id',
  AccessKeySecret: 'secret',
  SecurityToken: 'token',
  bucket: 'photos',
  host: 'https://storage.example.com',
  Expiration: '2026-05-10T08:00:00Z',
}
const fileOf = (size: number, type: string) => new File([new Uint8Array(size)], 'a', { type })

// The limit itself still passes: 504_800 bytes go unchanged, one byte more is redrawn. The forced
// type of the last row is ignored because the file is a video.
test.each([
  [504_800, 'image/png', {}, { size: 504_800, fileType: 'image/png' }],
  [504_801, 'image/png', {}, { size: 5, fileType: 'image/jpeg' }],
  [504_801, 'image/png', { compress: false }, { size: 504_801, fileType: 'image/png' }],
  [11, 'image/png', { sizeLimit: 10, forcedType: 'image/jpg' }, { size: 5, fileType: 'image/jpg' }],
  [504_801, 'video/mp4', { forcedType: 'image/jpg' }, { size: 504_801, fileType: 'video/mp4' }],
])('%i bytes of %s with %o go as %o', async (size, type, options, sent) => {
  expect(await upload(credential, fileOf(size, type), options)).toMatchObject(sent)
})

// The five-byte copy replaces six bytes but not four, and the file that wins also decides the
// reported type.
test.each([
  [6, { size: 5, fileType: 'video/mp4' }],
  [4, { size: 4, fileType: 'video/quicktime' }],
])('with an encoder, a video of %i bytes goes as %o', async (size, sent) => {
  vi.stubGlobal('VideoEncoder', {})
  expect(await upload(credential, fileOf(size, 'video/quicktime'))).toMatchObject(sent)
  vi.unstubAllGlobals()
})

test('the overlay stays until the last upload has ended', async () => {
  let finish = () => {}
  // Only the first send waits for `finish`; the second falls back to the fake's immediate 200.
  send.mockReturnValueOnce(new Promise((resolve) => (finish = () => resolve(200))))
  const slow = upload(credential, fileOf(1, 'image/png'))
  await upload(credential, fileOf(1, 'image/png'))
  expect(overlays).toMatchObject([{ title: '上传中...' }])
  finish()
  await slow
  expect(overlays).toEqual([])
})
