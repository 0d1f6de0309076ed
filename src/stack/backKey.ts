import { isPhone } from '@/platform/device'
import { exitApp } from '@/platform/lifecycle'
import { overlays } from '@/utils/feedback'
import { carryOut, currentPlace, move } from './carryOut'
import { appPopups, openPopups, type Page, type Popup, pages, topPage } from './pages'
import { planBack } from './plan'
import { noteTouch } from './replies'

/** The overlay shows a write or an upload. That would go on without the sheet or the page that waits for it. */
const isAtWork = () => overlays.some(({ isRead }) => !isRead)

function closePopup(popup: Popup) {
  if (!appPopups.has(popup) && isAtWork()) return
  noteTouch()
  popup.close()
}

/** Whether a way back over these pages may end before it has closed them. */
export const mayHoldBack = (leaving: Page[]) =>
  [topPage.value, ...leaving].some((page) => page?.backHooks.size) || openPopups().length > 0 || isAtWork()

/** Closes the uppermost popup, else asks the page, else closes it, else leaves the app. */
export async function goBack() {
  const top = topPage.value
  const popup = openPopups().at(-1)
  if (popup) return closePopup(popup)
  if (top?.isClosing || isAtWork()) return
  if ([...(top?.backHooks ?? [])].some((hook) => hook())) return
  if (isPhone && pages.value.length <= 1) exitApp()
  else await carryOut(planBack(currentPlace()))
}

/** What the back key does. Two presses before the first has been carried out close one page. */
export function pressBack() {
  const pressedOn = topPage.value
  return move(async () => pressedOn === topPage.value && goBack())
}

/** Escape closes the uppermost popup, and no page. */
export const pressEscape = () => openPopups().slice(-1).forEach(closePopup)
