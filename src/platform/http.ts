import { CapacitorHttp } from '@capacitor/core'
import { isPhone, platformName } from './device'

export const NETWORK_TIMEOUT = 60_000
/** For each of the server's addresses. */
const CONNECT_TIMEOUT = 20_000

interface Request {
  method?: string
  headers?: Record<string, string>
  body?: string | FormData
}

interface HttpReply {
  status: number
  text: string
}

export class NoReply extends Error {
  constructor(readonly timedOut: boolean) {
    super(timedOut ? 'The server did not answer in time' : 'The server could not be reached')
  }
}

/** True only where the phone knows that nothing can leave it. */
export const isOffline = () => globalThis.navigator?.onLine === false

/** The limit is the container's own: a call that the app alone gave up would still be sent later. */
async function sendByContainer(url: string, { body, ...request }: Request, readTimeout: number): Promise<HttpReply> {
  const start = performance.now()
  // iOS would take a limit for connecting as one for the whole call.
  const connectTimeout = platformName === 'android' ? CONNECT_TIMEOUT : readTimeout
  try {
    const { status, data } = await CapacitorHttp.request({ ...request, url, data: body, connectTimeout, readTimeout })
    return { status, text: typeof data === 'string' ? data : JSON.stringify(data) }
  } catch {
    throw new NoReply(performance.now() - start >= readTimeout)
  }
}

function sendByPage(url: string, request: Request, timeout: number) {
  const abort = new AbortController()
  return new Promise<HttpReply>((resolve, reject) => {
    // The container, which takes this over where it sends a form, ignores the signal: so the limit rejects by itself.
    const limit = setTimeout(() => {
      reject(new NoReply(true))
      abort.abort()
    }, timeout)
    fetch(url, { ...request, signal: abort.signal, credentials: 'omit', cache: 'no-store' })
      .then(async (response) => resolve({ status: response.status, text: await response.text() }))
      .catch(() => reject(new NoReply(false)))
      .finally(() => clearTimeout(limit))
  })
}

/** Resolves with any reply, whatever its status. On a phone the container carries the call. */
export const send = (url: string, request: Request = {}, timeout = NETWORK_TIMEOUT) =>
  // The container's plugin takes no form.
  (isPhone && !(request.body instanceof FormData) ? sendByContainer : sendByPage)(url, request, timeout)
