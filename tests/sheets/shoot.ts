// Takes a picture of every screen and of what its taps show, in both themes.
import { screens } from '../screens'
import { visitsOf } from '../screens/visit'
import { test } from '../walk'
import { FOLDER, THEMES } from './lay'

for (const [index, { path, screen, title }] of screens.entries())
  test(title, async ({ app, page }) => {
    const visit = await visitsOf(app, path, screen)
    const name = `${String(index).padStart(3, '0')}${path.replace('/pages', '').replaceAll('/', '-')}`
    for (const theme of THEMES)
      await visit({
        stored: { themeClass: `theme-${theme}` },
        look: (step) => page.screenshot({ path: `${FOLDER}/${theme}/${name}.${String(step).padStart(2, '0')}.png` }),
      })
  })
