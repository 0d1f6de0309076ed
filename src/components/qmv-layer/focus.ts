import type { Directive } from 'vue'

const focusedBefore = new WeakMap<HTMLElement, Element | null>()

/** Takes the focus, and gives it back in the end. Not to a field: that would bring up the keyboard. */
export const vFocused: Directive<HTMLElement> = {
  mounted(element) {
    focusedBefore.set(element, document.activeElement)
    if (!element.contains(document.activeElement)) element.focus({ preventScroll: true })
  },
  beforeUnmount(element) {
    const before = focusedBefore.get(element)
    if (before instanceof HTMLElement && !before.matches('input, textarea')) before.focus({ preventScroll: true })
  },
}

/** Tab goes round within the element that hears it. */
export function keepTabInside(event: KeyboardEvent) {
  const panel = event.currentTarget as HTMLElement
  const stops = [...panel.querySelectorAll<HTMLElement>('button, input, textarea, a[href], [tabindex]')].filter(
    (stop) => stop.tabIndex >= 0 && !stop.matches(':disabled') && stop.offsetParent,
  )
  if (event.shiftKey) stops.reverse()
  if (event.target !== panel && event.target !== stops.at(-1)) return
  event.preventDefault()
  stops[0]?.focus()
}
