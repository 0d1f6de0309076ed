import { NoReply } from '@/platform/http'
import { REFRESH_GRANT } from '../apiConfig'
import { RequestError } from '../errors'
import { $showModal, type PromptOptions, toast } from '../feedback'
import type { TokenPair } from '../records'
import {
  getOrganizationId,
  getRefreshToken,
  getUserInfo,
  getUsername,
  setExpiresIn,
  setRefreshToken,
  setToken,
} from '../storageUtil'
import {
  baseUrl,
  failureText,
  isHttpSuccess,
  isServiceMissing,
  postGrant,
  type Reply,
  sessionHeaders,
  TOKEN_PATH,
} from './wire'

/** What a call is sent from: a page, or a popup on it. */
export interface Sender {
  /** Gives up each reply that it waits for. */
  awaited: Set<() => void>
  /** Its writes whose outcome is unknown, until it has shown what the back end has. */
  doubted: Set<string>
  /** Called when a read is answered that was sent while this was set. */
  onAnswer?: () => void
}

/** What the request layer needs of the layers above it; start-up fills it in. */
export const host = {
  isTabOnTop: () => true,
  /** What a call that is sent now is sent from, the uppermost first. */
  senders: (): Sender[] => [],
  /** What the work sends is sent from there. */
  actFor: <T>(_senders: Sender[], work: () => T): T => work(),
  /** Called as a reply comes: what it leads to is sent from where the call was. */
  continueFor: (_senders: Sender[]) => {},
  /** Called as a write is sent; what it returns, if the outcome stays unknown. That may give a way to check. */
  prepareDoubt: (_write?: string) => (): (() => unknown) | undefined => undefined,
  /** Called once a write that the user asked for has ended, however it did. */
  noteWrite: () => {},
  leaveSession: (): unknown => undefined,
}

/** How long an equal reading may join one that has been sent. After that it may be one that hangs. */
export const JOINING_TIME = 1000

/**
 * For what a component shows, called as that is set up: whoever sets off its reading, even a tap in a sheet, it is the
 * component's own, and ends with it.
 */
export function readsOfComponent() {
  const senders = host.senders()
  return <T>(read: () => T) => host.actFor(senders, read)
}

let number = 0
/** The refresh under way, by the token that it spends. */
const refreshes = new Map<string, Promise<void>>()
let isAskingToLogIn = false

export const sessionNumber = () => number

/** At each login, change of organization and logout: replies to calls sent before it change nothing. */
export function raiseSessionNumber() {
  number++
}

/** Whose work it is that the phone keeps: this user's, in this organization, at this back end. */
export const workOwner = () => [baseUrl(), getOrganizationId(), getUserInfo()?.id].join(' ')

export function storeTokens(pair: TokenPair) {
  setToken(pair.access_token)
  setRefreshToken(pair.refresh_token)
  setExpiresIn(pair.expires_in)
}

export function tokensOf(reply: Reply | NoReply): TokenPair | undefined {
  if (reply instanceof NoReply || !isHttpSuccess(reply)) return undefined
  const pair = (reply.body?.data ?? reply.body) as Partial<TokenPair> | undefined
  return pair?.access_token ? (pair as TokenPair) : undefined
}

/** One such question at a time, however many calls run into it. */
export function askToLogIn(prompt: PromptOptions) {
  if (isAskingToLogIn) return
  isAskingToLogIn = true
  $showModal({ ...prompt, appWide: true })
    .then(host.leaveSession, () => {})
    .finally(() => (isAskingToLogIn = false))
}

export function loginExpired(reason: string) {
  askToLogIn({ title: '提示', content: '登录状态已过期，请重新登录！' })
  return new RequestError(reason, 401)
}

/** The token endpoint's status says little: it refuses with 500 too, and a gateway reports a missing service with 200. */
function isRefused(reply: Reply | NoReply) {
  if (reply instanceof NoReply || !reply.body) return false
  if (reply.body.message?.includes('refresh_token无效')) return true
  return reply.status < 500 && !isServiceMissing(reply.body)
}

async function renewTokens(refresh_token: string) {
  const grant = { username: getUsername(), grant_type: REFRESH_GRANT, refresh_token }
  const reply = await postGrant(baseUrl(), grant, sessionHeaders({ url: TOKEN_PATH }, ''))
  // So that a refresh that started before a logout can't bring the session back, nor one that another tab won end it.
  if (refresh_token !== getRefreshToken()) return
  const pair = tokensOf(reply)
  if (pair) return storeTokens(pair)
  // A token endpoint that is out of reach hasn't refused anything: the session stays.
  if (!isRefused(reply)) {
    const text = failureText(reply)
    toast(text)
    throw new RequestError(text)
  }
  throw loginExpired('刷新token失败，未获取到有效token')
}

/** One refresh for all the calls that wait for it. */
export function refreshTokens() {
  const token = getRefreshToken()
  const running = refreshes.get(token) ?? renewTokens(token).finally(() => refreshes.delete(token))
  refreshes.set(token, running)
  return running
}
