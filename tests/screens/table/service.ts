/*
 * Has no screens to walk, yet is checked against `Screens`.
 */
import type { Screens } from '../screen'

export const service = {} satisfies Screens
