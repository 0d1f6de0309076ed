import { NoReply } from '@/platform/http'
import { settings } from '@/settings'
import { PASSWORD_GRANT } from './apiConfig'
import { toast, withOverlay } from './feedback'
import type { TokenPair } from './records'
import { tokensOf } from './request/session'
import { failureText, postGrant } from './request/wire'
import { getUsername, removeCheckPwdTime, removePassword, setUsername } from './storageUtil'

/** A back end that has accepted the user's password. */
export interface Operator {
  baseUrl: string
  companyName: string
  isPrivate: boolean
  agreementUrl?: string
  tokens: TokenPair
}

const privateOne = {
  baseUrl: settings.privateBaseUrl,
  companyName: settings.privateName,
  isPrivate: true,
  agreementUrl: settings.privateAgreementUrl,
}
const publicOne = { baseUrl: settings.baseUrl, companyName: '其他', isPrivate: false }

/** How long a login still waits for the other back end once one has accepted it. */
const GRACE = 3000
/** And once the public one has refused it: the private one may be slow, and the only one that knows the user. */
const LONG_GRACE = 15_000

/** Another user inherits neither the remembered password nor today's password check. */
export function rememberUsername(username: string) {
  if (username === getUsername()) return
  removeCheckPwdTime()
  removePassword()
  setUsername(username)
}

/** The back ends that accept the password, the private one first. If none does, the public one's reason is shown. */
export async function fetchMultipleUrls(username: string, password: string): Promise<Operator[]> {
  const grant = { grant_type: PASSWORD_GRANT, username, password }
  const ask = (backEnd: { baseUrl: string }) => postGrant(backEnd.baseUrl, grant, { 'q-m-v-version': 'kqd' })
  const [privateReply, publicReply] = await withOverlay(() => {
    const [privateTry, publicTry] = [privateOne.baseUrl ? ask(privateOne) : undefined, ask(publicOne)]
    const graceOver = new Promise<NoReply>((resolve) => {
      const endIn = (time: number) => setTimeout(resolve, time, new NoReply(true))
      void publicTry.then((reply) => reply instanceof NoReply || endIn(tokensOf(reply) ? GRACE : LONG_GRACE))
      // Its refusal settles nothing: most accounts are unknown to the private one.
      void privateTry?.then((reply) => tokensOf(reply) && endIn(GRACE))
    })
    return Promise.all([privateTry && Promise.race([privateTry, graceOver]), Promise.race([publicTry, graceOver])])
  })
  const accepted = [
    { ...privateOne, tokens: privateReply && tokensOf(privateReply) },
    { ...publicOne, tokens: tokensOf(publicReply) },
  ].flatMap(({ tokens, ...backEnd }) => (tokens ? { ...backEnd, tokens } : []))

  const texts = []
  // One that is left out is named, so that nobody works in the other's data unawares, nor doubts a good password.
  const isPublicSilent = publicReply instanceof NoReply
  if (isPublicSilent && accepted.length > 0) texts.push('其他运营商暂时无法连接')
  if (!isPublicSilent && privateReply instanceof NoReply) texts.push(`${privateOne.companyName}暂时无法连接`)
  if (accepted.length === 0) texts.push(failureText(publicReply))
  if (texts.length > 0) toast(texts.join('\n'))
  return accepted
}
