import { watch } from 'vue'
import { onBackKey, onBackSwipe, onEscapeKey, onTouch } from '@/platform/lifecycle'
import { onHistoryMove, onHistoryReturn } from '@/platform/pageHistory'
import { dropQuestions } from '@/utils/feedback'
import { goBack, mayHoldBack, pressBack, pressEscape } from './backKey'
import { carryOut, currentPlace, move, showPages } from './carryOut'
import { type Frame, frame, pagesFor } from './loading'
import { pages, routeOf, topPage } from './pages'
import { keptByBrowser, planArrival, wantedUrls } from './plan'
import { noteTouch, watchPages } from './replies'

/** Shows what the browser asks for, as far as it is admitted. */
async function arrive() {
  const place = currentPlace()
  const urls = frame.admit(wantedUrls(place).filter(routeOf))
  await carryOut(planArrival(place, await pagesFor(urls)))
}

/** The browser has moved by itself: back, forward or to a typed address. */
async function follow() {
  const kept = keptByBrowser(currentPlace())
  if (kept === undefined) return arrive()
  const leaving = pages.value.slice(kept)
  if (leaving.length === 0) return
  if (kept > 0 && !mayHoldBack(leaving)) return showPages(pages.value.slice(0, kept))
  // The entry is put back first: whoever is asked may take a while to answer.
  await showPages(pages.value)
  await goBack()
}

export function startStack(given: Frame) {
  Object.assign(frame, given)
  // At once, so that the new page's own question isn't dropped.
  watch(topPage, dropQuestions, { flush: 'sync' })
  watchPages()
  onTouch(noteTouch)
  onHistoryMove(() => move(follow))
  onHistoryReturn(() => move(() => showPages(pages.value)))
  onBackKey(pressBack)
  onEscapeKey(pressEscape)
  onBackSwipe(() => topPage.value?.route.noBackSwipe || pressBack())
  return move(arrive)
}
