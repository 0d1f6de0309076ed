import { hmac } from '@noble/hashes/hmac.js'
import { sha1 } from '@noble/hashes/legacy.js'
import { bytesToHex, randomBytes, utf8ToBytes } from '@noble/hashes/utils.js'

/** The short-lived right to write into a bucket. */
export interface OssUploadCredential {
  AccessKeyId: string
  /** Signs the policy; never sent, shown or logged. */
  AccessKeySecret: string
  SecurityToken: string
  bucket: string
  /** With its scheme, without the bucket. */
  host: string
  Expiration: string
  /** The first of these three that is present begins the object key. */
  replenishmentPicPath?: string | null
  storageKey?: string | null
  ossPath?: string | null
}

const LARGEST_FILE = 100_000_000

export const bucketAddress = ({ host, bucket }: OssUploadCredential) =>
  host.replace(/[^/]*$/, (rest) => `${bucket}.${rest}`)

/** Only letters and digits, so that no file's name can break its address. */
export const extensionOf = (file: Pick<File, 'name' | 'type'>, forcedType = '') =>
  (/\/(\w+)$/.exec(forcedType) ?? /\.(\w+)$/.exec(file.name) ?? /\/(\w+)$/.exec(file.type))?.[1]

export function objectKey({ replenishmentPicPath, storageKey, ossPath }: OssUploadCredential, extension?: string) {
  // The time alone would let two uploads of one millisecond replace each other.
  const name = `${Date.now()}_${bytesToHex(randomBytes(4))}`
  const folder = replenishmentPicPath || storageKey
  return folder ? `${folder}/${name}` : `${ossPath ?? ''}${name}${extension ? `.${extension}` : ''}`
}

export function signedForm(credential: OssUploadCredential, key: string, file: Blob) {
  const conditions = [['content-length-range', 0, LARGEST_FILE]]
  const policy = btoa(JSON.stringify({ expiration: credential.Expiration, conditions }))
  const digest = hmac(sha1, utf8ToBytes(credential.AccessKeySecret), utf8ToBytes(policy))
  const fields = {
    key,
    name: key,
    policy,
    OSSAccessKeyId: credential.AccessKeyId,
    success_action_status: '200',
    signature: btoa(String.fromCharCode(...digest)),
    'x-oss-security-token': credential.SecurityToken,
  }
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) form.append(name, value)
  // Last, as the storage reads no field after it. Not under its own name: Android's container garbles Chinese there.
  form.append('file', file, 'file')
  return form
}
