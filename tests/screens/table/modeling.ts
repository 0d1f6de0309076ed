import type { Screens } from '../screen'

export const modeling = {} satisfies Screens
