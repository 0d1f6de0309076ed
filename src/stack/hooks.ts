import { computed, inject, onMounted, onScopeDispose, onUnmounted, watch, watchEffect } from 'vue'
import { inForeground } from '@/platform/lifecycle'
import type { PageAnswers, PageData } from './messages'
import { appPopups, pageKey, pages, type TitleBar, topPage } from './pages'

function usePage() {
  const page = inject(pageKey)
  if (!page) throw new Error('This hook can only be used inside a page')
  return page
}

function keep<T>(set: Set<T>, member: T) {
  set.add(member)
  onScopeDispose(() => set.delete(member))
}

/** True while the page is on top and the app in the foreground. */
export function useIsShown() {
  const page = usePage()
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
export const onBackPress = (hook: () => boolean) => keep(usePage().backHooks, hook)

/** While a popup is open, the back key is its own. Returns where to draw it: over the whole page, and hidden with it. */
export function usePopup(isOpen: () => boolean, onBack: () => void) {
  const page = inject(pageKey, undefined)
  const popups = page?.popups ?? appPopups
  watchEffect((onCleanup) => {
    if (!isOpen()) return
    popups.add(onBack)
    onCleanup(() => popups.delete(onBack))
  })
  return page ? `#page-${page.id}` : '#app'
}

/** What the opener handed over under that name. */
export const usePageData = <Name extends keyof PageData>(name: Name) => usePage().data[name]

/** Changes the page's title bar; what the function reads is followed. */
export function useTitleBar(titleBar: () => TitleBar) {
  usePage().titleBar = titleBar
}

/** Returns the function that tells the page below. */
export function useAnswer<Name extends keyof PageAnswers>(name: Name) {
  const below = pages.value[pages.value.indexOf(usePage()) - 1]
  return (payload: PageAnswers[Name]) => {
    for (const hook of below?.answerHooks ?? []) hook(name, payload)
  }
}

/** Hears what the page above tells under that name. */
export const onAnswer = <Name extends keyof PageAnswers>(name: Name, hook: (payload: PageAnswers[Name]) => unknown) =>
  keep(usePage().answerHooks, (told, payload) => told === name && hook(payload as PageAnswers[Name]))
