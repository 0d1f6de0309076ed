import { isPhone } from './device'
import { NETWORK_TIMEOUT, NoReply, send } from './http'

/** In bytes a millisecond: the slowest line that a transfer without progress reports is waited for on. */
const SLOW_LINE = 50

/** The container replaces the web view's own transfer, and keeps its parts under this name. */
function ownTransfer() {
  const kept: Pick<XMLHttpRequest, 'open' | 'send' | 'abort'> & { fullObject: typeof XMLHttpRequest } = Reflect.get(
    globalThis,
    'CapacitorWebXMLHttpRequest',
  )
  if (!kept) return new XMLHttpRequest()
  return Object.assign(new kept.fullObject(), { open: kept.open, send: kept.send, abort: kept.abort })
}

function stream(url: string, form: FormData, onProgress: () => void) {
  const transfer = ownTransfer()
  let limit: ReturnType<typeof setTimeout> | undefined
  function waitAnew() {
    clearTimeout(limit)
    limit = setTimeout(() => transfer.abort(), NETWORK_TIMEOUT)
  }
  return new Promise<number>((resolve, reject) => {
    transfer.upload.onprogress = ({ loaded }) => {
      if (loaded > 0) onProgress()
      waitAnew()
    }
    transfer.onload = () => resolve(transfer.status)
    transfer.onerror = () => reject(new NoReply(false))
    transfer.onabort = () => reject(new NoReply(true))
    transfer.open('POST', url)
    waitAnew()
    transfer.send(form)
  }).finally(() => clearTimeout(limit))
}

/**
 * Posts a form with a file of `size` bytes, and resolves with the reply's status. It gives up when nothing has moved
 * for a minute, however long the whole takes. The web view sends it, straight from the disk.
 */
export async function sendFile(url: string, form: FormData, size: number) {
  let hasBegun = false
  try {
    return await stream(url, form, () => (hasBegun = true))
  } catch (error) {
    if (!isPhone || hasBegun || (error instanceof NoReply && error.timedOut)) throw error
    // The server may not allow the app's origin. The container needs no such leave, but it holds the whole file in
    // memory as text and reports no progress.
    return (await send(url, { method: 'POST', body: form }, NETWORK_TIMEOUT + size / SLOW_LINE)).status
  }
}
