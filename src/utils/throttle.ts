/** The first call runs at once; further ones within `wait` milliseconds of it do nothing. */
export function throttle<Args extends unknown[]>(action: (...args: Args) => unknown, wait: number) {
  let lastRun = -Infinity
  return (...args: Args) => {
    if (performance.now() - lastRun < wait) return undefined
    lastRun = performance.now()
    return action(...args)
  }
}
