import type { Numeric } from '@/utils/records'

/** The permission ids chosen for each client. */
export interface FunctionAuth {
  web: Numeric[]
  app: Numeric[]
}

export const menuIdsOf = (auth?: FunctionAuth | null) => (auth ? [...auth.app, ...auth.web] : [])

const sorted = (ids: readonly Numeric[]) => ids.map(String).sort().join()

/** The same ids in any order, whether as numbers or as texts. */
export const isArraysEqual = (first: readonly Numeric[], second: readonly Numeric[]) => sorted(first) === sorted(second)
