import { shallowReactive } from 'vue'
import { CallDropped, HandledError } from './errors'
import { dataOf, dataOrNone, whileReading } from './feedback'
import type { ApiResponse } from './records'
import { readsOfComponent } from './request/session'

export interface Loaded<T> {
  /** Nothing until a reply gave it. */
  readonly data: T | undefined
  readonly status: 'loading' | 'loaded' | 'failed'
  /** For a new query: forgets the data first. */
  reload(): Promise<void>
  /** The data stay until a reply replaces them. */
  refresh(): Promise<void>
  /**
   * After a change, for what is edited where it stands: an edit of old data would undo the last one. So no tap counts
   * until they have come anew, and without a success none stay.
   */
  renew(): Promise<void>
  /**
   * The data, for an action that can't do without them: where none are here, or the last reading has failed, they are
   * loaded once more, and without a success the action ends.
   */
  need(): Promise<T | null>
  /** The data as they are now, for an edit that sends back more than it changes: old ones would undo what others did. */
  current(): Promise<T | null>
}

/** Whether what it gives can be shown, even if that is nothing. */
export const hasCome = ({ data, status }: Loaded<unknown>) => data !== undefined || status === 'loaded'

const PATIENCE = 3000

/** Waits for what a screen can do without, but not for long: a service that hangs must not hold up all the others. */
export const briefly = <T>(reading: Promise<T>) =>
  Promise.race([reading, new Promise<undefined>((resolve) => setTimeout(resolve, PATIENCE))])

/** What one call gives, for whatever isn't a paged list. Only the reply to the latest call counts. */
export function useLoaded<T>(
  call: () => Promise<ApiResponse<T | null>>,
  /** False leaves the first `reload` to the caller. */
  { immediate = true } = {},
): Loaded<T> {
  let latest: Promise<unknown> | undefined
  const own = readsOfComponent()

  async function load(read = call) {
    const pending = read()
    latest = pending
    loaded.status = 'loading'
    try {
      const reply = await pending
      if (latest === pending) {
        loaded.data = dataOrNone(reply) ?? undefined
        loaded.status = 'loaded'
      }
      return reply
    } catch (error) {
      if (latest === pending) loaded.status = 'failed'
      throw error
    }
  }

  const loaded = shallowReactive({
    data: undefined as T | undefined,
    status: 'loading' as Loaded<T>['status'],

    reload() {
      loaded.data = undefined
      return loaded.refresh()
    },

    async refresh() {
      try {
        await load(() => own(call))
      } catch (error) {
        // One that was given up ends whatever waits for it.
        if (!(error instanceof HandledError) || error instanceof CallDropped) throw error
      }
    },

    async renew() {
      await whileReading(loaded.refresh)
      if (loaded.status === 'failed') loaded.data = undefined
    },

    current: async () => dataOf(await whileReading(() => load())),
    need: async () => (loaded.status === 'failed' ? undefined : loaded.data) ?? dataOf(await load()),
  })

  if (immediate) void loaded.reload()
  return loaded
}
