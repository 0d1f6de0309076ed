export const NETWORK_TIMEOUT = 60_000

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

/** Resolves with any reply, whatever its status. On a phone the container carries the call. */
export function send(
  url: string,
  init: Pick<RequestInit, 'method' | 'headers' | 'body'> = {},
  timeout = NETWORK_TIMEOUT,
): Promise<HttpReply> {
  const abort = new AbortController()
  return new Promise((resolve, reject) => {
    // The container ignores the signal, so the limit rejects by itself.
    const limit = setTimeout(() => {
      reject(new NoReply(true))
      abort.abort()
    }, timeout)
    fetch(url, { ...init, signal: abort.signal, credentials: 'omit', cache: 'no-store' })
      .then(async (response) => resolve({ status: response.status, text: await response.text() }))
      .catch(() => reject(new NoReply(false)))
      .finally(() => clearTimeout(limit))
  })
}
