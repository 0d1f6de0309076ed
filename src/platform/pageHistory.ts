// The browser's history as the page stack uses it: one entry for each page, above an empty "floor" entry.
// The floor lets the app hear the back button on its lowest page, where a popup may want it.

export interface Entry {
  /** The addresses from the bottom page up to this entry's page; none on the floor. */
  urls: string[]
  /** For each of them, whether it was opened with more than its address. */
  handed?: boolean[]
  /** The browser's back button doesn't lead out of the app from here. */
  sealed: boolean
}

const ANSWER_LIMIT = 1000
const MAX_TRIES = 5

history.scrollRestoration = 'manual'

/** Nothing for an entry that the app didn't make, such as a typed address. */
export const currentEntry = (): Entry | undefined => (Array.isArray(history.state?.urls) ? history.state : undefined)

export const typedUrl = () => location.hash.slice(1)

export const pushEntry = (entry: Entry) => history.pushState(entry, '', `#${entry.urls.at(-1)}`)
export const replaceEntry = (entry: Entry, url = entry.urls.at(-1)) => history.replaceState(entry, '', `#${url}`)

/** `history.go` counts every link followed in an embedded page as a step; the newer way counts the app's entries alone. */
function step(steps: number) {
  const current = window.navigation?.currentEntry
  const target = current && navigation.entries()[current.index + steps]
  // A move that the user's own overtakes is tried again by `travelTo`.
  if (target) navigation.traverseTo(target.key).committed?.catch(() => {})
  else history.go(steps)
}

function go(steps: number) {
  return new Promise<void>((resolve) => {
    const arrive = () => {
      clearTimeout(limit)
      removeEventListener('popstate', arrive)
      resolve()
    }
    const limit = setTimeout(arrive, ANSWER_LIMIT)
    addEventListener('popstate', arrive)
    step(steps)
  })
}

/** Goes to the entry with that many pages. It may take several tries: embedded pages add entries of their own. */
export async function travelTo(depth: number) {
  for (let tries = 0; tries < MAX_TRIES; tries++) {
    const steps = depth - (currentEntry()?.urls.length ?? depth)
    if (steps === 0) return
    await go(steps)
  }
}

/** From the lowest page, past the floor, to wherever the user came from. */
export const leaveHistory = () => history.go(-2)

export const onHistoryMove = (listener: () => void) => addEventListener('popstate', listener)

/** The browser has brought the app back alive after the user had left it. */
export const onHistoryReturn = (listener: () => void) =>
  addEventListener('pageshow', (event) => event.persisted && listener())
