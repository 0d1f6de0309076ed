import type { Screens } from '../screen'

export const templates = {} satisfies Screens
