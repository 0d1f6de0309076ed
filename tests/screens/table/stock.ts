import type { Screens } from '../screen'

export const stock = {} satisfies Screens
