import type { Screens } from '../screen'

export const devices = {} satisfies Screens
