import type { Screens } from '../screen'

export const orders = {} satisfies Screens
