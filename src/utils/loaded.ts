import { shallowReactive } from 'vue'
import { HandledError } from './errors'
import { dataOrNone } from './feedback'
import type { ApiResponse } from './records'

export interface Loaded<T> {
  /** Nothing until a reply gave it. */
  readonly data: T | undefined
  readonly status: 'loading' | 'loaded' | 'failed'
  /** For a new query: forgets the data first. */
  reload(): Promise<void>
  /** The data stay until a reply replaces them. */
  refresh(): Promise<void>
}

/** What one call gives, for whatever isn't a paged list. Only the reply to the latest call counts. */
export function useLoaded<T>(
  call: () => Promise<ApiResponse<T | null>>,
  /** False leaves the first `reload` to the caller. */
  { immediate = true } = {},
): Loaded<T> {
  let latest: Promise<unknown> | undefined

  const loaded = shallowReactive({
    data: undefined as T | undefined,
    status: 'loading' as Loaded<T>['status'],

    reload() {
      loaded.data = undefined
      return loaded.refresh()
    },

    async refresh() {
      const pending = call()
      latest = pending
      loaded.status = 'loading'
      try {
        const reply = await pending
        if (latest !== pending) return
        loaded.data = dataOrNone(reply) ?? undefined
        loaded.status = 'loaded'
      } catch (error) {
        if (latest === pending) loaded.status = 'failed'
        if (!(error instanceof HandledError)) throw error
      }
    },
  })

  if (immediate) void loaded.reload()
  return loaded
}
