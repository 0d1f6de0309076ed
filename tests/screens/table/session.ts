import type { Screens } from '../screen'

export const session = {} satisfies Screens
