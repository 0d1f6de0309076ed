import { isOffline, NoReply } from '@/platform/http'
import { leadsElsewhere, withQuery } from '../address'
import { CallDropped, CallRepeated, RequestError } from '../errors'
import { $showModal, withOverlay } from '../feedback'
import { deepCopy } from '../lists'
import type { ApiResponse } from '../records'
import { getToken } from '../storageUtil'
import { isLost, outcomeOf, refuse, unknownOutcome } from './outcome'
import { isGuarded, isOAuth, shouldShowLoading } from './paths'
import { host, JOINING_TIME, loginExpired, refreshTokens, sessionNumber } from './session'
import { baseUrl, type Call, exchange, type Reply, sessionHeaders } from './wire'

type Options = Omit<Call, 'url'>

const GUARD_TIME = 500

interface Reading {
  reply: Promise<ApiResponse<unknown>>
  /** How many callers still want it. */
  wanted: number
  /** From then on no equal one joins it. */
  forget: () => unknown
}

/** The ones that an equal one may join. */
const reads = new Map<string, Reading>()
const writes = new Set<string>()
const justSubmitted = new Set<string>()

const isUnauthorized = (reply: Reply | NoReply) =>
  !(reply instanceof NoReply) && Number(reply.body?.code ?? reply.status) === 401

interface Watched {
  /** Called if the outcome stays unknown. */
  doubtScreen?: ReturnType<typeof host.prepareDoubt>
  isWanted?: () => boolean
}

async function perform(call: Call, { doubtScreen, isWanted = () => true }: Watched): Promise<ApiResponse<unknown>> {
  if (leadsElsewhere(call.url)) throw new RequestError(refuse(404), 404)
  const session = sessionNumber()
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
    // Nor is its failure any news on the page that is shown by now.
    if (!isWanted()) throw leftBehind()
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

const showingOverlay = <T>(call: Call, work: () => Promise<T>, isRead = false) =>
  shouldShowLoading(call) && !host.isTabOnTop() ? withOverlay(work, undefined, isRead) : work()

const leftBehind = () => new CallDropped('the user has gone back')

const answerTo = ({ reply }: Reading, senders = host.senders()) => reply.finally(() => host.continueFor(senders))

/** Whoever goes back gives up what the page or the sheet is still reading, and with it all that would follow. */
function unlessLeft(reading: Reading) {
  const senders = host.senders()
  const heard = senders.map(({ onAnswer }) => onAnswer)
  return new Promise<ApiResponse<unknown>>((resolve, reject) => {
    function forget() {
      for (const { awaited } of senders) awaited.delete(giveUp)
    }
    function giveUp() {
      // Once: the page may be left after its sheet, and others may wait for the same reading.
      forget()
      if (--reading.wanted === 0) reading.forget()
      reject(leftBehind())
    }
    for (const { awaited } of senders) awaited.add(giveUp)
    answerTo(reading, senders)
      .then((reply) => {
        for (const onAnswer of heard) onAnswer?.()
        resolve(reply)
      }, reject)
      .finally(forget)
  })
}

function startReading(call: Call, key: string) {
  const forget = () => reads.get(key) === reading && reads.delete(key)
  const reading: Reading = {
    wanted: 0,
    forget,
    reply: perform(call, { isWanted: () => reading.wanted > 0 }).finally(forget),
  }
  reads.set(key, reading)
  setTimeout(forget, JOINING_TIME)
  return reading
}

/**
 * A call that changes nothing. It joins an equal one that was sent within the last second, and each caller gets an
 * answer of its own.
 */
export function read<T>(url: string, options?: Options): Promise<ApiResponse<T>> {
  const call = { url, ...options }
  const key = keyOf(call)
  const reading = reads.get(key) ?? startReading(call, key)
  reading.wanted++
  const reply = call.appWide ? answerTo(reading) : unlessLeft(reading)
  return showingOverlay(call, async () => deepCopy(await reply) as ApiResponse<T>, true)
}

/** A call that changes something. An equal write under way is refused in silence, so a double tap makes one record. */
export async function write<T = null>(url: string, options?: Options): Promise<ApiResponse<T>> {
  const call = { url, ...options }
  const key = keyOf(call)
  // Whatever it carries: a form that was changed after a lost reply would make a second record too.
  const doubted = call.repeatable ? undefined : `${call.method} ${url}`
  const sentFrom = host.senders()
  const doubting = sentFrom.filter((sender) => doubted && sender.doubted.has(doubted))
  if (doubted && doubting.length > 0) {
    await $showModal({ content: '上次提交的结果未知，可能已经成功。确定要再次提交吗？', confirmVal: '再次提交' })
    for (const sender of doubting) sender.doubted.delete(doubted)
  }
  if (writes.has(key) || justSubmitted.has(key)) throw new CallRepeated('an equal call has just been sent')
  if (isGuarded(url)) {
    justSubmitted.add(key)
    setTimeout(() => justSubmitted.delete(key), GUARD_TIME)
  }
  writes.add(key)
  // Reads that started before the write, or during it, may not show it: later ones don't join them.
  reads.clear()
  const doubtScreen = call.incidental ? undefined : host.prepareDoubt(doubted)
  try {
    return (await showingOverlay(call, () => perform(call, { doubtScreen }), call.incidental)) as ApiResponse<T>
  } finally {
    writes.delete(key)
    reads.clear()
    if (!call.incidental) host.noteWrite()
    host.continueFor(sentFrom)
  }
}
