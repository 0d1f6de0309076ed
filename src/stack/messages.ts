import type { Query } from '@/utils/address'

/** What an opener can hand to the page that it opens, beyond the address. It is gone after a reload. */
export interface PageData {
  /** To the scan page: the page to open after a good scan. */
  getPageUrl: string
  /** To the activity page: the login, for the query of the web page that it shows. */
  getUrlParmas: Query
  /** To the strategy detail page: the strategies that a change has broken. */
  getStrategyIds: number[]
}

/** What a page can tell the page below it. */
export interface PageAnswers {
  /** Something that the page below shows has changed. */
  changed: undefined
}
