/*
 * Holds no screens, but keeps to the type `Screens`.
 */
import type { Screens } from '../screen'

export const orderDetails = {} satisfies Screens
