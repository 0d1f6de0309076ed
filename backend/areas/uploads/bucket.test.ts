import { createHmac } from 'node:crypto'
import { afterEach, expect, test, vi } from 'vitest'
import { bucketAddress, type OssUploadCredential, objectKey, signedForm } from '../../../src/utils/upload/form'
import { standIn as bucket, issueCredential } from './bucket'

type Change = (form: FormData, credential: OssUploadCredential) => unknown

/** Uploads as the app does, but for the change, and then asks for the file. */
async function store(type: string, change?: Change) {
  const credential = issueCredential('http://localhost/bucket/oss', 'complaint/1/')
  const form = signedForm(credential, objectKey(credential, 'png'), new File(['hello'], 'a.png', { type }))
  change?.(form, credential)
  const address = bucketAddress(credential)
  const reply = await bucket.request(address, { method: 'POST', body: form })
  return { reply, served: await bucket.request(`${address}/${form.get('key')}`) }
}

/**
 * Replaces the policy and signs it again with the credential's own secret. The signature check
 * then passes, and the upload reaches the later check that the case is about.
 */
const signed =
  (text: string): Change =>
  (form, { AccessKeySecret }) => {
    form.set('policy', btoa(text))
    form.set('signature', createHmac('sha1', AccessKeySecret).update(btoa(text)).digest('base64'))
  }
/**
 * `hello` is 5 bytes, so a `largest` of 5 lets it through and 4 refuses it.
 */
const policy = (expiration: string, largest: number) =>
  signed(JSON.stringify({ expiration, conditions: [['content-length-range', 0, largest]] }))

afterEach(() => vi.useRealTimers())

test.each([
  ['image/png', 'image/png'],
  ['image/svg+xml', 'application/octet-stream'],
  ['text/html', 'application/octet-stream'],
])('a stored %s is served as %s', async (type, servedAs) => {
  const { reply, served } = await store(type)
  expect([reply.status, served.headers.get('Content-Type'), await served.text()]).toEqual([200, servedAs, 'hello'])
})

test.each<[string, Change]>([
  ['no file', (form) => form.delete('file')],
  ['unknown key id', (form) => form.set('OSSAccessKeyId', 'other')],
  ['wrong token', (form) => form.set('x-oss-security-token', 'other')],
  ['wrong signature', (form) => form.set('policy', btoa('{"expiration":"2999-01-01","conditions":[]}'))],
  ['unreadable policy', signed('{')],
  ['expired', policy('2020-01-01', 5)],
  [
    'expired',
    (form, credential) => {
      policy('2999-01-01', 5)(form, credential)
      // The policy still runs to 2999, so only the credential's own date can refuse. A time equal
      // to now no longer counts as ahead.
      vi.setSystemTime(credential.Expiration)
    },
  ],
  ['size out of range', policy('2999-01-01', 4)],
  ['key outside the granted folder', (form) => form.set('key', 'complaint/2/a.png')],
])('refusal %#: %s', async (reason, change) => {
  const { reply, served } = await store('image/png', change)
  expect([reply.ok, await reply.text(), served.status]).toEqual([false, reason, 404])
})
