import type { Screens } from '../screen'

export const organizations = {} satisfies Screens
