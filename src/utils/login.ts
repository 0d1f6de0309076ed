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

/** How long a login that the public back end has accepted still waits for the private one. */
const PRIVATE_GRACE = 3000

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
    const graceOver = new Promise<undefined>((resolve) => {
      void publicTry.then((reply) => tokensOf(reply) && setTimeout(resolve, PRIVATE_GRACE))
    })
    return Promise.all([Promise.race([privateTry, graceOver]), publicTry])
  })
  const accepted = [
    { ...privateOne, tokens: privateReply && tokensOf(privateReply) },
    { ...publicOne, tokens: tokensOf(publicReply) },
  ].flatMap(({ tokens, ...backEnd }) => (tokens ? { ...backEnd, tokens } : []))
  if (accepted.length === 0) toast(failureText(publicReply))
  return accepted
}
