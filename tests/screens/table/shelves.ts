import type { Screens } from '../screen'

export const shelves = {} satisfies Screens
