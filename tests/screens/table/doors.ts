/*
 * Has no entries, which the type allows, as each address is optional.
 */
import type { Screens } from '../screen'

export const doors = {} satisfies Screens
