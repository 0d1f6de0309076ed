/** Plain, synchronous storage that outlives the process. Never for secrets: those go to `credentials`. */
export const keyValue = {
  read: (key: string) => localStorage.getItem(key),
  write: (key: string, text: string) => localStorage.setItem(key, text),
  remove: (key: string) => localStorage.removeItem(key),
  isEmpty: () => localStorage.length === 0,
  /** The tabs of a browser share one storage. */
  onChangeInOtherTab: (key: string, listener: () => void) =>
    addEventListener('storage', (event) => event.key === key && listener()),
}
