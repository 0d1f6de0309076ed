import type { Locator } from '@playwright/test'
import type { PagePath } from '../../src/routes'
import { TOP } from '../strategies/strategyWalk'
import type { App } from '../walk'

/** A text names a button, the last of that name; a locator is tapped; a function does whatever else is needed. */
export type Step = string | Locator | (() => Promise<unknown>)

/** How a screen is reached, and what is to be seen on it. */
export interface Screen {
  /** Tells several entries of one address apart. */
  name?: string
  /** The account's last digit, and its organization. By default the plain merchant. */
  as?: [digit: number, organization?: string] | 'nobody'
  /** For a screen that its address opens. */
  query?: string
  /** For any other: where to start, as for `app.startOn`, and the steps from there. */
  from?: string | string[]
  way?: (app: App) => Step[]
  /** Steps on the screen that show more of it: its tabs, sheets and dialogs. It is read after each. */
  taps?: (app: App) => Step[]
  /** The fields that the `Wire` types name as sure. Those called `id` or `…Id`, and a dictionary's, need not be listed. */
  sure?: string[]
  /** Types and states without which little is shown. The other values are also taken away while these stay. */
  steering?: string[]
}

export const HEAD_OFFICE: Screen['as'] = [2, TOP]

type ScreenPath = Exclude<PagePath, '/pages/gallery/gallery'>
export type Screens = Partial<Record<ScreenPath, Screen | Screen[]>>

/** Only the rows in sight are drawn, and every round must see the same ones: these steps have them all in sight. */
export function withAllRows({ page }: App, steps: Step[]) {
  const size = page.viewportSize() ?? { width: 390, height: 844 }
  /** The page learns of it a moment later. */
  const resize = (height: number) => async () => {
    await page.setViewportSize({ ...size, height })
    await page.waitForFunction((height) => window.innerHeight === height, height)
  }
  return [resize(5000), ...steps, resize(size.height)]
}
