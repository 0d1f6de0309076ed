import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type axe from 'axe-core'
import { type App, expect } from './walk'

/** Half as large as what the package itself would give. */
const axeSource = readFileSync(fileURLToPath(import.meta.resolve('axe-core/axe.min.js')), 'utf8')

/** The house colours, which are given: the themes' own, those of the tags, and the tab bar's grey. */
const HOUSE_COLOURS = [
  ...['#ff6f4f', '#159329', '#07c160', '#ff7f02', '#e02e26', '#1677ff', '#dc143c', '#8a8a8a'],
  // Those from which an organization chooses for its goods tags.
  ...['#ff4a49', '#ff8e34', '#ffba02', '#12ce66', '#38e3ef', '#347eff', '#bd65e2'],
]

/** Runs in the page. Feels its way outwards from the middle of each control, as a finger would find it. */
function smallTouchAreas(root: Element) {
  const controls =
    'button, a[href], input, textarea, [role=button], [role=tab], [role=switch], [role=checkbox], [role=radio]'
  const places = [...root.querySelectorAll('*')].map((part) => [part, part.scrollLeft, part.scrollTop] as const)
  const found = [...root.querySelectorAll<HTMLElement>(controls)].flatMap((control) => {
    // A picker's wheel is turned, not tapped.
    if (control.closest('[inert], [aria-hidden=true], :disabled, .van-picker-column') || !control.offsetWidth) return []
    const area = control.closest('label:not([for])') ?? control
    area.scrollIntoView({ block: 'center', inline: 'center', behavior: 'instant' })
    const { x, y, width, height } = area.getBoundingClientRect()
    const reach = (dx: number, dy: number, wanted = 44) => {
      function isHit(step: number) {
        const hit = document.elementFromPoint(x + width / 2 + dx * step, y + height / 2 + dy * step)
        // A field's open list lies over its neighbours for as long as one chooses.
        return area.contains(hit) || hit?.closest('[role=listbox]')?.contains(area) === false
      }
      let steps = 0
      while (steps < wanted && isHit(steps + 0.5)) steps++
      return steps
    }
    const reachAlong = (dx: number, dy: number) => {
      const before = reach(-dx, -dy)
      return before + reach(dx, dy, 44 - before)
    }
    // A carousel's slide may be turned away just now.
    const size = control.closest('.van-swipe') ? [width, height] : [reachAlong(1, 0), reachAlong(0, 1)]
    const name = control.getAttribute('aria-label') || control.getAttribute('placeholder') || control.textContent.trim()
    // One pixel is lost to rounding.
    return Math.min(...size) < 43 ? `touch area of ${size.join(' × ')}: ${name.slice(0, 20)}` : []
  })
  for (const [part, left, top] of places) part.scrollTo({ left, top, behavior: 'instant' })
  return found
}

/** Runs in the page. What stands in a row that moves sideways may lie beyond the edge. */
function smallOrCutParts(root: Element) {
  const movesSideways = (part: Element | null): boolean =>
    !!part && (part.matches('.van-swipe, .van-swipe-cell') || isScrolled(part) || movesSideways(part.parentElement))
  const isScrolled = (part: Element) => getComputedStyle(part).overflow === 'auto hidden'

  const isShortened = (part: Element | null): boolean =>
    !!part && (getComputedStyle(part).textOverflow === 'ellipsis' || isShortened(part.parentElement))
  const isBeyond = (shown: Element | Range) => {
    const { left, right } = shown.getBoundingClientRect()
    return left < -1 || right > window.innerWidth + 1
  }
  /** A word that can't be broken runs out of a box that fits. */
  function runsOver(text: Node) {
    const letters = new Range()
    letters.selectNode(text)
    return isBeyond(letters) && !isShortened(text.parentElement)
  }

  return [...root.querySelectorAll<HTMLElement>('*')].flatMap((part) => {
    const text = [...part.childNodes].find((node) => node instanceof Text && node.data.trim())
    const isThing = part.matches('button, [role=button], input, textarea, img, video')
    if (!(text || isThing) || part.closest('[inert]') || !part.offsetWidth) return []
    const name = text?.textContent ?? part.outerHTML.slice(0, 120)
    if (text && Number.parseFloat(getComputedStyle(part).fontSize) < 12) return `below 12 px: ${name}`
    const isCut = (isBeyond(part) || (text && runsOver(text))) && !movesSideways(part)
    return isCut ? `beyond the edge: ${name}` : []
  })
}

/** Runs in the page, once axe is there. */
async function seriousViolations(root: Element, houseColours: string[]) {
  // Axe judges no contrast under the watermark, nor within a body that hides its overflow.
  const style = document.head.appendChild(document.createElement('style'))
  style.textContent = 'body { overflow: visible !important } .water-mask { display: none !important }'
  const { violations } = await (window as unknown as { axe: typeof axe }).axe.run(root, { resultTypes: ['violations'] })
  style.remove()

  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ id, nodes }) =>
      nodes.flatMap(({ any, html }) => {
        const { fgColor, bgColor } = any[0]?.data ?? {}
        const isGiven = html.includes('qmv-tag') || houseColours.includes(fgColor) || houseColours.includes(bgColor)
        // Vant builds a picker's wheel as a list of buttons.
        if (id === 'list' && html.includes('van-picker-column')) return []
        if (id !== 'color-contrast') return `${id}: ${html}`
        return isGiven ? [] : `${fgColor} on ${bgColor}: ${html}`
      }),
    )
}

export async function faultsOf({ page, dialog, screen }: App) {
  const viewport = page.viewportSize()
  // A window that was made taller than any phone, to have all rows of a list drawn, stays so.
  await page.setViewportSize({ width: 320, height: viewport && viewport.height > 1000 ? viewport.height : 568 })
  const root = (await dialog.isVisible()) ? dialog : screen
  await page.evaluate(() =>
    Promise.allSettled(
      document
        .getAnimations()
        .filter(({ effect }) => effect?.getTiming().iterations === 1)
        .map(({ finished }) => finished),
    ),
  )
  if (await page.evaluate(() => !('axe' in window))) await page.evaluate(axeSource)

  const faults = [
    ...(await root.evaluate(smallTouchAreas)),
    ...(await root.evaluate(smallOrCutParts)),
    ...(await root.evaluate(seriousViolations, HOUSE_COLOURS)),
  ]
  if (viewport) await page.setViewportSize(viewport)
  return [...new Set(faults)]
}

/**
 * The open dialog, or else the page on top, can be used on the smallest phone: touch areas of 44 px, no text too
 * small, nothing beyond the edge, and nothing that axe finds serious. Call it once the screen has loaded.
 */
export const expectHandy = async (app: App) => expect.soft(await faultsOf(app)).toEqual([])
