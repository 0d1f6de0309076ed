import type { Screens } from '../screen'

export const finance = {} satisfies Screens
