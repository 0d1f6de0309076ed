import type { Screens } from '../screen'

export const home = {} satisfies Screens
