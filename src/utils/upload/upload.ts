import { redraw, type Size } from '@/platform/canvas'
import { send } from '@/platform/http'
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
  /** Whether a picture above `sizeLimit` bytes is shrunk. A web view can't compress video: that goes as it is. */
  compress?: boolean
  sizeLimit?: number
  /** Reported in place of a picture's own type. */
  forcedType?: string
}

export const SIZE_LIMIT = 504_800

const shrunk = ({ width, height }: Size) => ({ width: Math.ceil(width * 0.4), height: Math.ceil(height * 0.4) })

async function store(credential: OssUploadCredential, picked: File, options: Options): Promise<UploadResult> {
  const { compress = true, sizeLimit = SIZE_LIMIT } = options
  const isPicture = !picked.type.startsWith('video/')
  const forcedType = isPicture ? options.forcedType : undefined
  const tooLarge = isPicture && compress && picked.size > sizeLimit
  const file = tooLarge ? await redraw(picked, { resize: shrunk, quality: 0.1 }) : picked
  const address = bucketAddress(credential)
  const key = objectKey(credential, extensionOf(file, forcedType))
  const { status } = await send(address, { method: 'POST', body: signedForm(credential, key, file) })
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
