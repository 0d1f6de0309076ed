import type { PagePath, TabPath } from '@/routes'

/**
 * What a page takes and gives. Each page adds its own entry in its own file, keyed by its address:
 *
 * - `query`: the names in its address. They survive a reload, and are always text.
 * - `data`: what its opener hands over besides. It doesn't survive a reload, and so neither does the page.
 * - `result`: what it picks for whoever called `pickFrom`.
 * - `news`: what it tells the page below while it is open.
 *
 * A page without an entry takes nothing.
 */
// biome-ignore lint/suspicious/noEmptyInterface: the pages fill it in
export interface Pages {}

export type PushedPath = Exclude<PagePath, TabPath>

type Declared<P, Kind extends string, Otherwise = never> = P extends keyof Pages
  ? Pages[P] extends Record<Kind, infer Type>
    ? Type
    : Otherwise
  : Otherwise

export type QueryOf<P> = Declared<P, 'query', Record<never, never>>
export type DataOf<P> = Declared<P, 'data'>
export type ResultOf<P> = Declared<P, 'result'>
export type NewsOf<P> = Declared<P, 'news'>

/** A number goes where its text would; null, like undefined, leaves an optional name out. */
type Given<Text> = Text extends undefined
  ? undefined | null
  : Text extends string
    ? Text | (string extends Text ? number : Text extends `${infer Value extends number}` ? Value : never)
    : never

export type GivenQuery<P> = { [Name in keyof QueryOf<P>]: Given<QueryOf<P>[Name]> }

/** Also refuses the names that come in through a variable or a spread. */
type Exactly<Query, P> = Query & Record<Exclude<keyof Query, keyof QueryOf<P>>, never>

/** What follows the address in `openPage` and its like. */
export type Opening<P, Query> = [DataOf<P>] extends [never]
  ? Record<never, never> extends QueryOf<P>
    ? [query?: Exactly<Query, P>]
    : [query: Exactly<Query, P>]
  : [query: Exactly<Query, P>, data: DataOf<P>]

export type PickerPath = { [P in PushedPath]: [ResultOf<P>] extends [never] ? never : P }[PushedPath]
