/*
 * Describes the walks to the sticker pages, of which the detail page is reached by a tap.
 */
import type { Screens } from '../screen'

const STICKERS = '/pages/materialRenovation/materialRenovation'

export const stickers = {
  [STICKERS]: {},
  '/pages/materialRenovation/create/create': {},
  '/pages/materialRenovation/detail/detail': {
    from: STICKERS,
    // The third article, as counting starts at zero.
    way: (app) => [app.screen.getByRole('article').nth(2).getByRole('button').first()],
  },
} satisfies Screens
