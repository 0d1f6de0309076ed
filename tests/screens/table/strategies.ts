import type { Screens } from '../screen'

export const strategies = {} satisfies Screens
