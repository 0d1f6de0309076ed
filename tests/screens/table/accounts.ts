import type { Screens } from '../screen'

export const accounts = {} satisfies Screens
