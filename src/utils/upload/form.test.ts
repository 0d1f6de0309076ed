/*
 * Checks the pieces of a direct upload to a bucket: its address, the object key, the file
 * extension and the signed form.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { bucketAddress, extensionOf, type OssUploadCredential, objectKey, signedForm } from './form'

const credential: OssUploadCredential = {
  AccessKeyId: 'test-id',
  AccessKeySecret: 'test-secret',
  SecurityToken: 'test-token',
  bucket: 'photos',
  host: 'https://storage.example.com',
  Expiration: '2026-05-10T08:00:00Z',
  ossPath: 'complaint/',
}

afterEach(() => vi.useRealTimers())

// Policy and signature were made with base64 and `openssl dgst -sha1 -hmac test-secret`.
test('the form is signed, holds no secret, and ends with the file', () => {
  // Spreading the form gives its fields in the order they were appended, so this also fails if a
  // field moves behind the file. The secret shows up in the signature alone, and the file's own
  // name is replaced.
  expect([...signedForm(credential, 'a/b.png', new File(['x'], '上货.png'))]).toEqual([
    ['key', 'a/b.png'],
    ['name', 'a/b.png'],
    [
      'policy',
      'eyJleHBpcmF0aW9uIjoiMjAyNi0wNS0xMFQwODowMDowMFoiLCJjb25kaXRpb25zIjpbWyJjb250ZW50LWxlbmd0aC1yYW5nZSIsMCwxMDAwMDAwMDBdXX0=',
    ],
    ['OSSAccessKeyId', 'test-id'],
    ['success_action_status', '200'],
    ['signature', 'X8NOV2u7txKGL2k/zj2iAaH4Ino='],
    ['x-oss-security-token', 'test-token'],
    ['file', expect.objectContaining({ name: 'file', size: 1 })],
  ])
})

test('the bucket becomes the first label of the host', () => {
  expect(bucketAddress(credential)).toBe('https://photos.storage.example.com')
})

// The first prefix that isn't empty wins. Those two folders get a slash and drop the extension,
// while ossPath brings its own slash and keeps it.
test.each([
  [{ replenishmentPicPath: 'refill', storageKey: 'licence' }, 'png', /^refill\/1700000000000_\w{8}$/],
  [{ replenishmentPicPath: null, storageKey: 'licence' }, 'png', /^licence\/1700000000000_\w{8}$/],
  [{ storageKey: '' }, 'png', /^complaint\/1700000000000_\w{8}\.png$/],
  [{}, undefined, /^complaint\/1700000000000_\w{8}$/],
])('keys under %o, two of one millisecond, differ', (prefixes, extension, pattern) => {
  // With the clock held still, the random part alone can make the two keys differ.
  vi.setSystemTime(1_700_000_000_000)
  const key = () => objectKey({ ...credential, ...prefixes }, extension)
  expect(key()).toMatch(pattern)
  expect(key()).not.toBe(key())
})

// A forced type beats the name, and the name beats the file's type. The # in photo.p#g keeps the
// name from matching, so image/jpeg decides.
test.each([
  ['门店#1?.v2.png', 'image/png', '', 'png'],
  ['photo.p#g', 'image/jpeg', '', 'jpeg'],
  ['photo.png', 'image/png', 'image/jpg', 'jpg'],
  ['photo', '', '', undefined],
])('the extension of %s (%s, forced: "%s") is %s', (name, type, forced, extension) => {
  expect(extensionOf({ name, type }, forced)).toBe(extension)
})
