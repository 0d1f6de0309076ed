import { createHmac, randomUUID } from 'node:crypto'
import { Hono } from 'hono'
import { bodyLimit } from 'hono/body-limit'
import type { CredentialQuery } from '../../../src/api/uploads/upload'
import type { OssUploadCredential } from '../../../src/utils/upload/form'
import { apiConfig, area, caller, localUrl, ok, Refusal } from '../../http'

const BUCKET = 'quellmark'
const CREDENTIAL_SECONDS = 3600
/** The largest file that the app's policy allows, and room for the fields. */
const LARGEST_FORM = 101_000_000
/** Anything else is served as a download: an uploaded page or SVG must not run on the app's own origin. */
const SHOWN_TYPES = /^(image\/(jpeg|png|gif|webp)|video\/(mp4|quicktime|webm))$/

const folders: Record<CredentialQuery['businessCode'], string> = {
  ORDER_COMPLAINT_IMAGE: 'complaint',
  SUB_MCH_UPLOAD_IMAGE: 'onboarding',
  MERCHANT_BUSINESS_CERT_IMAGES: 'licence',
  MACHINE_MATERIAL_IMAGES: 'material',
}

const credentials = new Map<string, OssUploadCredential & { ossPath: string }>()
const files = new Map<string, File>()

/** The right to write below `ossPath` for an hour. */
export function issueCredential(host: string, ossPath: string): OssUploadCredential {
  const credential = {
    AccessKeyId: randomUUID(),
    AccessKeySecret: randomUUID(),
    SecurityToken: randomUUID(),
    Expiration: new Date(Date.now() + CREDENTIAL_SECONDS * 1000).toISOString(),
    bucket: BUCKET,
    host,
    ossPath,
  }
  credentials.set(credential.AccessKeyId, credential)
  return credential
}

export const calls = area().post(`${apiConfig.app}/upload/getOssTokenPost`, async (c) => {
  const { organization } = caller(c)
  const { businessCode } = await c.req.json<CredentialQuery>()
  if (!Object.hasOwn(folders, businessCode)) throw new Refusal(400, '不支持的业务类型')
  const ossPath = `${folders[businessCode]}/${organization.organizationId}/`
  return ok<OssUploadCredential>(c, issueCredential(localUrl(c, '/bucket/oss'), ossPath))
})

/** Where below `/local` an uploaded file is served. A key that nothing was uploaded to is refused. */
export function storedPath(key: string) {
  if (!files.has(key)) throw new Refusal(400, '图片不存在，请重新上传')
  return `/bucket/${BUCKET}.oss/${key}`
}

function readPolicy(policy: string) {
  try {
    const { expiration, conditions }: { expiration: string; conditions: [string, number, number][] } = JSON.parse(
      atob(policy),
    )
    const [, min = 0, max = Infinity] = conditions.find(([name]) => name === 'content-length-range') ?? []
    return { expiration, min, max }
  } catch {
    return undefined
  }
}

const isAhead = (time: string) => Date.parse(time) > Date.now()

/** Why the file may not be stored, if it may not. */
function objection(form: Record<string, unknown>, file: File) {
  const credential = credentials.get(String(form.OSSAccessKeyId))
  if (!credential) return 'unknown key id'
  if (form['x-oss-security-token'] !== credential.SecurityToken) return 'wrong token'
  const signature = createHmac('sha1', credential.AccessKeySecret).update(String(form.policy)).digest('base64')
  if (form.signature !== signature) return 'wrong signature'
  const policy = readPolicy(String(form.policy))
  if (!policy) return 'unreadable policy'
  // The app writes the policy itself, so its date alone proves nothing.
  if (!isAhead(credential.Expiration) || !isAhead(policy.expiration)) return 'expired'
  if (file.size < policy.min || file.size > policy.max) return 'size out of range'
  if (!String(form.key).startsWith(credential.ossPath)) return 'key outside the granted folder'
  return undefined
}

/** Stands in for the object storage. The bucket's name lands in the path here, so no host name has to resolve. */
export const standIn = new Hono()
  .basePath(`/bucket/${BUCKET}.oss`)

  .post('/', bodyLimit({ maxSize: LARGEST_FORM }), async (c) => {
    const form = await c.req.parseBody()
    if (!(form.file instanceof File)) return c.text('no file', 400)
    const reason = objection(form, form.file)
    if (reason) return c.text(reason, 403)
    files.set(String(form.key), form.file)
    return c.body(null, form.success_action_status === '200' ? 200 : 204)
  })

  .get('/:key{.+}', async (c) => {
    const file = files.get(c.req.param('key'))
    if (!file) return c.notFound()
    return c.body(await file.arrayBuffer(), 200, {
      'Content-Type': SHOWN_TYPES.test(file.type) ? file.type : 'application/octet-stream',
      'X-Content-Type-Options': 'nosniff',
      'Cache-Control': 'max-age=3600',
    })
  })
