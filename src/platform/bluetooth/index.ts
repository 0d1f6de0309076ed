import { isPhone } from '../device'
import type { Adapter } from './adapter'

/** The plugin is loaded with the first print. */
export const bluetooth = async (): Promise<Adapter> =>
  (await (isPhone ? import('./phone') : import('./browser'))).adapter
