/*
 * Gives the message tests one step for acting on a card that may lie further down a long list.
 */
import { type App, expect } from '../walk'

/** Scrolls to the alarm or to-do, and taps its "去处理". */
export async function handle(app: App, title: string) {
  await expect(app.screen.getByRole('article').first()).toBeVisible()
  // If the card is not in the page within 200 ms, the list is scrolled by 500 px and the error is
  // thrown again, which makes `toPass` try once more without a pause.
  await expect(async () => {
    await expect(app.card(title).first())
      .toBeAttached({ timeout: 200 })
      .catch(async (error) => {
        await app.screen.locator('.qmv-scroll-view').evaluate((list) => list.scrollBy(0, 500))
        throw error
      })
  }).toPass({ intervals: [0] })
  await app.card(title).first().getByRole('button', { name: '去处理' }).click()
}
