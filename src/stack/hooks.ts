import { computed, inject, onMounted, onScopeDispose, onUnmounted, watch, watchEffect } from 'vue'
import { inForeground } from '@/platform/lifecycle'
import { $showModal, type PromptOptions } from '@/utils/feedback'
import type { NewsOf, PushedPath } from './contracts'
import { closePage } from './moves'
import { appPopups, newSender, pageKey, type TitleBar, topPage, type WayBack } from './pages'
import { leavePopup } from './replies'
import { injectPage } from './usePage'

function keep<T>(set: Set<T>, member: T) {
  set.add(member)
  onScopeDispose(() => set.delete(member))
}

/** True while the page is on top and the app in the foreground. */
export function useIsShown() {
  const page = injectPage()
  return computed(() => topPage.value === page && inForeground.value)
}

/** At the first showing, when the page above has closed, at a return to the tab or to the foreground. */
export function onShow(hook: () => unknown) {
  const isShown = useIsShown()
  onMounted(() => watch(isShown, (shown) => shown && hook(), { immediate: true, flush: 'post' }))
}

/** Whenever a shown page is covered, left, closed or sent to the background. */
export function onHide(hook: () => unknown) {
  const isShown = useIsShown()
  let wasShown = false
  const note = (shown: boolean) => {
    if (wasShown && !shown) hook()
    wasShown = shown
  }
  watch(isShown, note, { immediate: true })
  onUnmounted(() => note(false))
}

/** The hook returns true if it has dealt with the back key, so that the page stays. */
export const onBackPress = (hook: () => boolean) => keep(injectPage().backHooks, hook)

/** Going back asks first, as long as something would be lost. Asked or not, it leads along `wayBack`. */
export function askBeforeLeaving(wouldLose: () => boolean, question: PromptOptions, wayBack?: WayBack) {
  const page = injectPage()
  page.wayBack = wayBack
  onBackPress(() => {
    if (wouldLose()) void $showModal(question).then(() => closePage(page, wayBack))
    else if (wayBack) void closePage(page, wayBack)
    else return false
    return true
  })
}

/** While a popup is open, the back key is its own. Returns where to draw it: over the whole page, and hidden with it. */
export function usePopup(isOpen: () => boolean, onBack: () => void) {
  const page = inject(pageKey, undefined)
  const popups = page?.popups ?? appPopups
  watchEffect((onCleanup) => {
    if (!isOpen()) return
    const popup = { ...newSender(), close: onBack }
    popups.add(popup)
    onCleanup(() => {
      popups.delete(popup)
      leavePopup(popup)
    })
  })
  return page ? `#page-${page.id}` : '#app'
}

/** Changes the page's title bar; what the function reads is followed. */
export function useTitleBar(titleBar: () => TitleBar) {
  injectPage().titleBar = titleBar
}

/**
 * Time to read the page's records again: a page above it has finished or noted a change, or the outcome of one of
 * its own writes is unknown. Not after a plain back.
 */
export const onOutdated = (hook: () => unknown) => keep(injectPage().outdatedHooks, () => hook())

/** Hears what that page tells while it lies on this one. */
export const onNews = <P extends PushedPath>(path: P, hook: (news: NewsOf<P>) => unknown) =>
  keep(injectPage().newsHooks, (from, news) => from === path && hook(news as NewsOf<P>))
