/*
 * Collects what a user can perceive on the current page and returns it as plain data. `read` is
 * sent into the browser as source, so it can use nothing from outside its own body.
 */
import type { Page } from '@playwright/test'

/** Runs in the page. */
function read() {
  const parts = [...document.querySelectorAll('body *')].filter(
    (each) => !each.closest('.page[inert], .leaving, .van-toast, .water-mask, script, style'),
  )
  const inSight = <T extends Element>(selector: string) => parts.filter((each): each is T => each.matches(selector))
  // Takes only a part's own text nodes, or each text would be repeated for every element around
  // it: `<p>a<b>c</b></p>` gives "a" and "c".
  const textsOf = (part: Element) =>
    [...part.childNodes].filter((node) => node instanceof Text).map((node) => node.data.trim())
  // The bar at the top doesn't count, so a page with nothing but its title is blank.
  const isContent = (part: HTMLElement) =>
    !part.closest('.qmv-navbar') &&
    part.offsetHeight > 0 &&
    (part.matches('img, iframe, input, video, canvas') || textsOf(part).some(Boolean))
  return {
    texts: [
      ...parts.flatMap(textsOf),
      ...inSight<HTMLInputElement>('input, textarea').map((field) => field.value),
      ...inSight('[aria-label]').map((each) => each.getAttribute('aria-label') ?? ''),
      ...inSight('[aria-pressed=true], [aria-checked=true]').map((each) => `chosen: ${each.textContent}`),
    ].filter(Boolean),
    toast: document.querySelector('.van-toast')?.textContent ?? '',
    isBlank: !inSight<HTMLElement>('.page-body *').some(isContent),
  }
}

export type Reading = ReturnType<typeof read>

/** All that the page on top and its popups say, to the eye or to a screen reader. */
export const readScreen = (page: Page) => page.evaluate(read)
