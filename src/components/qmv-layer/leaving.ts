import type { Directive } from 'vue'

/**
 * Vue plays no transition for an element whose owner is unmounted, which is what `<Sheet v-if>` does. So the removed
 * element, lifeless by then, is put back with the class "leaving". Its guard lasts longer than the motion, and catches
 * the second half of a double tap, which would land on what lay beneath.
 */
export const vLeaving: Directive<HTMLElement> = {
  beforeUnmount(element) {
    const { parentElement: parent } = element
    if (!parent) return
    const seconds = Number.parseFloat(getComputedStyle(element, '::after').animationDuration)
    // An element forgets how far it was scrolled when it leaves the document.
    const places = [...element.querySelectorAll('*')].map((part) => [part, part.scrollTop] as const)

    queueMicrotask(() => {
      element.classList.add('leaving')
      element.setAttribute('aria-hidden', 'true')
      parent.append(element)
      for (const [part, top] of places) if (top) part.scrollTop = top
      setTimeout(() => element.remove(), seconds * 1000)
    })
  },
}
