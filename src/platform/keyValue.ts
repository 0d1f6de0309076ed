/** The storage may be full, and a browser may deny it altogether. */
function attempt<T>(use: () => T, otherwise: T) {
  try {
    return use()
  } catch {
    return otherwise
  }
}

/** Plain, synchronous storage that outlives the process. Never for secrets: those go to `credentials`. */
export const keyValue = {
  read: (key: string) => attempt(() => localStorage.getItem(key), null),
  /** False if the text wasn't saved; the key then holds what it held. */
  write: (key: string, text: string) =>
    attempt(() => {
      localStorage.setItem(key, text)
      return true
    }, false),
  remove: (key: string) => attempt(() => localStorage.removeItem(key), undefined),
  isEmpty: () => attempt(() => localStorage.length === 0, true),
  /** The tabs of a browser share one storage. */
  onChangeInOtherTab: (key: string, listener: () => void) =>
    addEventListener('storage', (event) => event.key === key && listener()),
}
