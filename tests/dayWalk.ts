import dayjs from 'dayjs'
import { type App, expect, test } from './walk'

const LONGEST = 240_000

/** "Today" must be one day from a story's first look to its last: one that might not end before midnight begins after it. */
export async function keepWithinOneDay() {
  const untilMidnight = dayjs().endOf('day').diff() + 1000
  const delay = untilMidnight < LONGEST ? untilMidnight : 0
  test.setTimeout(LONGEST + delay)
  await new Promise((resolve) => setTimeout(resolve, delay))
}

export async function backToTabs(app: App, ...titlesOnTheWay: string[]) {
  for (const title of titlesOnTheWay) await app.go('返回', title)
  await app.tap('返回')
  await expect(app.tabBar).toBeVisible()
}
