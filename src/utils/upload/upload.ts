import { redraw, type Size } from '@/platform/canvas'
import { sendFile } from '@/platform/transfer'
import { HandledError } from '../errors'
import { toast, withOverlay } from '../feedback'
import { bucketAddress, extensionOf, type OssUploadCredential, objectKey, signedForm } from './form'

export interface UploadResult {
  url: string
  /** Of the file as it was sent, in bytes. */
  size: number
  fileType: string
  /** The object key. */
  fileName: string
}

interface Options {
  /** Whether a picture above `sizeLimit` bytes is shrunk. A video is always compressed. */
  compress?: boolean
  sizeLimit?: number
  /** Reported in place of a picture's own type. */
  forcedType?: string
}

export const SIZE_LIMIT = 504_800

const isVideo = (file: File) => file.type.startsWith('video/')
const shrunk = ({ width, height }: Size) => ({ width: Math.ceil(width * 0.4), height: Math.ceil(height * 0.4) })

/** A phone without an encoder sends the video as it was picked; so does any, if that is the smaller one. */
async function compressed(video: File) {
  if (!('VideoEncoder' in globalThis)) return video
  const { reencode } = await import('@/platform/video')
  const copy = await reencode(video, { scale: 0.8, bitrate: 2_000_000, frameRate: 30 })
  return copy && copy.size < video.size ? copy : video
}

function prepare(file: File, { compress = true, sizeLimit = SIZE_LIMIT }: Options) {
  if (isVideo(file)) return compressed(file)
  return compress && file.size > sizeLimit ? redraw(file, { resize: shrunk, quality: 0.1 }) : file
}

async function store(credential: OssUploadCredential, picked: File, options: Options): Promise<UploadResult> {
  const file = await prepare(picked, options)
  const forcedType = isVideo(file) ? undefined : options.forcedType
  const address = bucketAddress(credential)
  const key = objectKey(credential, extensionOf(file, forcedType))
  const status = await sendFile(address, signedForm(credential, key, file), file.size)
  if (status !== 200) throw new Error(`The storage answered ${status}`)
  return { url: `${address}/${key}`, size: file.size, fileType: forcedType || file.type, fileName: key }
}

/** Sends one file straight to the bucket. Any failure is told and rejects, also a credential that never came. */
export default async function upload(credential: OssUploadCredential | undefined, file: File, options: Options = {}) {
  try {
    if (!credential) throw new Error('There is no credential')
    return await withOverlay(() => store(credential, file, options), '上传中...')
  } catch (cause) {
    toast('上传失败！')
    throw new HandledError('The upload failed', { cause })
  }
}
