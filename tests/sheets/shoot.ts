// Takes a picture of every screen and of what its taps show, in both themes.
import { screens } from '../screens'
import { visitsOf } from '../screens/visit'
import { type App, test } from '../walk'
import { FOLDER, THEMES } from './lay'
import { PHONE } from './playwright.config'

/** Some steps enlarge the window: of that, as much as a phone shows, around what lies open. */
async function clipOf({ page, dialog }: App) {
  const { height } = page.viewportSize() ?? PHONE
  const open = height > PHONE.height && (await dialog.isVisible()) && (await dialog.boundingBox())
  const top = open ? open.y + open.height / 2 - PHONE.height / 2 : 0
  return { ...PHONE, x: 0, y: Math.max(0, Math.min(top, height - PHONE.height)) }
}

for (const { path, screen, title } of screens)
  test(title, async ({ app, page }) => {
    const visit = await visitsOf(app, path, screen)
    const name = title.replace('/pages/', '').replaceAll(/\W+/g, '-')
    for (const theme of THEMES)
      await visit({
        stored: { themeClass: `theme-${theme}` },
        look: async (step) => {
          const picture = `${FOLDER}/${theme}/${name}.${String(step).padStart(2, '0')}.png`
          await page.screenshot({ path: picture, clip: await clipOf(app) })
        },
      })
  })
