import { hmac } from '@noble/hashes/hmac.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { utf8ToBytes } from '@noble/hashes/utils.js'
import type { LoginUserInfo, Organization } from '@/utils/records'
import { withLogin } from '@/utils/webAddress'

const TOKEN_SECONDS = 300

const base64Url = (bytes: Uint8Array) =>
  btoa(String.fromCharCode(...bytes))
    .replaceAll('+', '-')
    .replaceAll('/', '_')
    .replaceAll('=', '')

/** A JSON Web Token, signed with HS256. */
function signed(claims: object, key: string) {
  const text = [{ alg: 'HS256', typ: 'JWT' }, claims]
    .map((each) => base64Url(utf8ToBytes(JSON.stringify(each))))
    .join('.')
  return `${text}.${base64Url(hmac(sha256, utf8ToBytes(key), utf8ToBytes(text)))}`
}

/** It tells the chat's provider who is asking, and so belongs in no log. Nothing where the chat isn't set up. */
export function chatAddress(
  { chatUrl, chatChannelCode, chatSigningKey }: Record<'chatUrl' | 'chatChannelCode' | 'chatSigningKey', string>,
  user?: LoginUserInfo,
  organization?: Organization,
) {
  if (!chatUrl || !chatChannelCode || !chatSigningKey) return undefined
  const claims = {
    user: { id: user?.id, name: user?.nickName },
    company: { id: organization?.organizationId, name: organization?.organizationName },
    extension: { 手机号: user?.mobile, 来源: 'Saas-App' },
    exp: Math.floor(Date.now() / 1000) + TOKEN_SECONDS,
  }
  return withLogin(chatUrl, { channelCode: chatChannelCode, user_jwt: signed(claims, chatSigningKey) })
}
