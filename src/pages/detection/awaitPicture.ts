import { canLoadPicture } from '@/platform/canvas'

const LOOKUPS = 10

/** A cabinet sends its picture some time after its address is known. Looks once a second, and says whether it came. */
export function awaitPicture(address: string, signal: AbortSignal) {
  return new Promise<boolean>((resolve) => {
    if (signal.aborted) return resolve(false)
    let lookups = 0
    const timer = setInterval(async () => {
      if (lookups++ === LOOKUPS) end(false)
      else if (await canLoadPicture(address)) end(true)
    }, 1000)
    function end(hasCome: boolean) {
      clearInterval(timer)
      resolve(hasCome)
    }
    signal.addEventListener('abort', () => end(false))
  })
}
