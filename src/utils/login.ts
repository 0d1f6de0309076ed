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
  const tries = await withOverlay(() =>
    Promise.all(
      [privateOne, publicOne]
        .filter(({ baseUrl }) => baseUrl)
        .map(async (backEnd) => ({
          backEnd,
          reply: await postGrant(backEnd.baseUrl, grant, { 'q-m-v-version': 'kqd' }),
        })),
    ),
  )
  const accepted = tries.flatMap(({ backEnd, reply }) => {
    const tokens = tokensOf(reply)
    return tokens ? [{ ...backEnd, tokens }] : []
  })
  const publicTry = tries.at(-1)
  if (accepted.length === 0 && publicTry) toast(failureText(publicTry.reply))
  return accepted
}
