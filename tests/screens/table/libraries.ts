import type { Screens } from '../screen'

export const libraries = {} satisfies Screens
