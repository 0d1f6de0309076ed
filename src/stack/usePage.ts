import { inject } from 'vue'
import type { PagePath } from '@/routes'
import { withQuery } from '@/utils/address'
import { HandledError } from '@/utils/errors'
import { toastSuccess } from '@/utils/feedback'
import type { DataOf, GivenQuery, NewsOf, Opening, PushedPath, QueryOf, ResultOf } from './contracts'
import { closePage, replacePage } from './moves'
import { outdate, pageKey, type WayBack } from './pages'
import { actFor } from './replies'

export interface OwnPage<P> {
  /** A typed address may lack any name, so give each its default. */
  readonly query: Partial<QueryOf<P>>
  /** Read it during setup: where nothing was handed over, that ends the setup and closes the page. */
  readonly data: DataOf<P>
  /** After a successful write: says the text and closes this page; the page that ends up on top hears `onOutdated`. */
  finish(text?: string, wayBack?: WayBack): Promise<void>
  /** Finishes, and puts another page in this one's place. */
  replace<Next extends PushedPath, Query extends GivenQuery<Next>>(
    path: Next,
    ...opening: Opening<Next, Query>
  ): Promise<void>
  /** Closes this page and answers its opener's `pickFrom`. */
  pick(result: ResultOf<P>): Promise<void>
  /** Closes this page without asking it, and with nothing changed. */
  close(): Promise<void>
  /** After a write that leaves this page open: the page below hears `onOutdated` once it is on top again. */
  noteChange(): void
  /** For the page below, which listens with `onNews`. */
  tell(news: NewsOf<P>): void
}

export function injectPage() {
  const page = inject(pageKey)
  if (!page) throw new Error('This hook can only be used inside a page')
  return page
}

/**
 * The page that this component is, or lies in. Its address gives the types; a part that several pages place names
 * them all, or none. Every way of closing does nothing once the page has gone, and the page takes no tap from then on.
 */
export function usePage<P extends PagePath = never>(...paths: P[]): OwnPage<P> {
  const page = injectPage()
  if (paths.length > 0 && !paths.includes(page.path as P)) throw new Error(`${page.path} is not ${paths.join(' or ')}`)
  return {
    query: page.query as Partial<QueryOf<P>>,
    get data() {
      if (page.data !== undefined) return page.data as DataOf<P>
      page.lacksData = true
      void closePage(page)
      throw new HandledError(`nothing was handed to ${page.path}`)
    },
    finish(text, wayBack = {}) {
      if (text) toastSuccess(text)
      return closePage(page, wayBack, outdate)
    },
    replace(path, ...[query, data]) {
      outdate(page.below)
      return replacePage(page, withQuery(path, query), data)
    },
    pick(result) {
      page.result = result
      return closePage(page)
    },
    close: () => closePage(page),
    noteChange: () => outdate(page.below),
    tell(news) {
      const { below } = page
      if (!below) return
      actFor([below], () => {
        for (const hook of below.newsHooks) hook(page.path, news)
      })
    },
  }
}
