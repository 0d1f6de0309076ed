import { isOffline, NoReply } from '@/platform/http'
import { leadsElsewhere, withQuery } from '../address'
import { CallDropped, RequestError } from '../errors'
import { withOverlay } from '../feedback'
import { deepCopy } from '../lists'
import type { ApiResponse } from '../records'
import { getToken } from '../storageUtil'
import { isLost, outcomeOf, refuse, unknownOutcome } from './outcome'
import { isGuarded, isOAuth, shouldShowLoading } from './paths'
import { host, loginExpired, refreshTokens, sessionNumber } from './session'
import { baseUrl, type Call, exchange, type Reply, sessionHeaders } from './wire'

type Options = Omit<Call, 'url'>

const GUARD_TIME = 500

const reads = new Map<string, Promise<ApiResponse<unknown>>>()
const writes = new Set<string>()
const justSubmitted = new Set<string>()

const isUnauthorized = (reply: Reply | NoReply) =>
  !(reply instanceof NoReply) && Number(reply.body?.code ?? reply.status) === 401

async function perform(call: Call, mustBeCertain = false): Promise<ApiResponse<unknown>> {
  if (leadsElsewhere(call.url)) throw new RequestError(refuse(404), 404)
  const session = sessionNumber()
  const doubtScreen = mustBeCertain && host.prepareDoubt()
  const url = (call.baseUrl ?? baseUrl()) + withQuery(call.url, call.query)
  const method = call.method ?? (call.body ? 'POST' : 'GET')
  const body = typeof call.body === 'object' ? JSON.stringify(call.body) : call.body
  const inThisSession = () => {
    if (session !== sessionNumber()) throw new CallDropped('the session has changed')
  }

  let refreshed = false
  for (;;) {
    const token = getToken()
    const wasOffline = isOffline()
    const reply = await exchange(url, { method, body, headers: sessionHeaders(call, token) })
    inThisSession()
    if (doubtScreen && !wasOffline && isLost(reply)) throw unknownOutcome(doubtScreen)
    if (isOAuth(call.url) && isUnauthorized(reply)) throw new CallDropped('the token to be given up has expired')
    if (!token || !isUnauthorized(reply)) return outcomeOf(url, body, reply, call.answers)
    // Another call has had the token refreshed meanwhile: this one only needs to be sent again.
    if (token === getToken()) {
      if (refreshed) throw loginExpired('token刷新后仍无效')
      await refreshTokens()
      inThisSession()
    }
    refreshed = true
  }
}

const keyOf = ({ hideLoading: _, ...call }: Call) => JSON.stringify([sessionNumber(), call])

const showingOverlay = <T>(call: Call, work: () => Promise<T>) =>
  shouldShowLoading(call) && !host.isTabOnTop() ? withOverlay(work) : work()

/** A call that changes nothing. Equal reads under way are one call, and each caller gets an answer of its own. */
export function read<T>(url: string, options?: Options): Promise<ApiResponse<T>> {
  const call = { url, ...options }
  const key = keyOf(call)
  const shared = reads.get(key) ?? perform(call).finally(() => reads.get(key) === shared && reads.delete(key))
  reads.set(key, shared)
  return showingOverlay(call, async () => deepCopy(await shared) as ApiResponse<T>)
}

/** A call that changes something. An equal write under way is refused in silence, so a double tap makes one record. */
export async function write<T = null>(url: string, options?: Options): Promise<ApiResponse<T>> {
  const call = { url, ...options }
  const key = keyOf(call)
  if (writes.has(key) || justSubmitted.has(key)) throw new CallDropped('an equal call has just been sent')
  if (isGuarded(url)) {
    justSubmitted.add(key)
    setTimeout(() => justSubmitted.delete(key), GUARD_TIME)
  }
  writes.add(key)
  // Reads that started before the write, or during it, may not show it: later ones don't join them.
  reads.clear()
  try {
    return (await showingOverlay(call, () => perform(call, !call.incidental))) as ApiResponse<T>
  } finally {
    writes.delete(key)
    reads.clear()
    if (!call.incidental) host.noteWrite()
  }
}
