import { type Component, computed, type InjectionKey, shallowReactive, shallowRef } from 'vue'
import { type PagePath, type Route, routes, type TabPath } from '@/routes'
import type { Sender } from '@/utils/request/session'
import type { PushedPath } from './contracts'

export interface TitleBar {
  title?: string
  /** The background of the title bar and the status bar; the text turns white. */
  color?: string
  button?: string
  onButton?: () => void
}

/** Where a finished page leads, if not to the page below it. A page that isn't open changes nothing. */
export interface WayBack {
  /** Back to that page, or to that tab. */
  backTo?: PagePath
  /** That page closes too, with all above it. */
  through?: PushedPath
}

export interface Popup extends Sender {
  close(): void
}

export interface OpenDialog {
  dialog: Component
  props: object
  answer(result?: unknown): void
}

export interface Page extends Sender {
  id: number
  url: string
  path: string
  query: Record<string, string>
  route: Route
  component: Component
  /** The page that it was opened from, or lies on. */
  below?: Page
  data?: unknown
  /** Opened by its address, although it needs data. */
  lacksData?: boolean
  result?: unknown
  /** Its opener waits for it. */
  onGone?: () => void
  /** Where it leads back to, if not to the page below it. */
  wayBack?: WayBack
  /** It is about to close, and takes no more taps. */
  isClosing?: boolean
  /** What it shows may have changed; its `outdatedHooks` run as soon as it is on top. */
  isOutdated?: boolean
  /** The open ones, the uppermost last. */
  popups: Set<Popup>
  /** Those that the page's components have opened by `showDialog`. */
  dialogs: Map<number, OpenDialog>
  backHooks: Set<() => boolean>
  outdatedHooks: Set<() => unknown>
  newsHooks: Set<(from: string, news: unknown) => void>
  titleBar?: () => TitleBar
}

export const pageKey: InjectionKey<Page> = Symbol('page')

/** From the bottom page to the one on screen. */
export const pages = shallowRef<Page[]>([])
/** The tab pages visited so far. */
export const keptTabs = shallowRef<Page[]>([])
/** Popups that belong to no page, such as the prompt. */
export const appPopups = new Set<Popup>()

/** The page that lies over all others. It has no history entry, so no move below it can close or cover it. */
export const overlayPage = shallowRef<Page>()

export const topPage = computed(() => overlayPage.value ?? pages.value.at(-1))

/** Those that take taps and the back key, the uppermost last. */
export const openPopups = () => [...(topPage.value?.popups ?? []), ...appPopups]

export const pathOf = (url: string) => url.split('?')[0] ?? ''
export const routeOf = (url: string) => (url.startsWith('/') ? routes[pathOf(url)] : undefined)

/** Where that page has been left too, the next one below it hears instead. */
export function outdate(page: Page | undefined) {
  if (!page) return
  if (page.route.tab || pages.value.includes(page)) page.isOutdated = true
  else outdate(page.below)
}

/** For a write that changes what another tab shows. One that hasn't been visited loads by itself. */
export const outdateTab = (path: TabPath) => outdate(keptTabs.value.find((tab) => tab.path === path))

export const newSender = (): Sender => ({ awaited: new Set(), doubted: new Set() })

let lastId = 0

export function createPage(url: string, component: Component): Page {
  const path = pathOf(url)
  return shallowReactive({
    id: ++lastId,
    url,
    path,
    query: Object.fromEntries(new URLSearchParams(url.slice(path.length))),
    route: routeOf(url) ?? { title: '' },
    component,
    ...newSender(),
    popups: new Set(),
    dialogs: shallowReactive(new Map()),
    backHooks: new Set(),
    outdatedHooks: new Set(),
    newsHooks: new Set(),
  })
}
