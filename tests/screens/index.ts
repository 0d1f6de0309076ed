// How each screen of the app is reached. An address without an entry doesn't pass the type check.

import type { Screen, Screens } from './screen'
import { accounts } from './table/accounts'
import { cabinets } from './table/cabinets'
import { detection } from './table/detection'
import { documents } from './table/documents'
import { door } from './table/door'
import { finance } from './table/finance'
import { home } from './table/home'
import { libraries } from './table/libraries'
import { messages } from './table/messages'
import { modeling } from './table/modeling'
import { onboarding } from './table/onboarding'
import { orders } from './table/orders'
import { organizations } from './table/organizations'
import { session } from './table/session'
import { shelves } from './table/shelves'
import { statistics } from './table/statistics'
import { stickers } from './table/stickers'
import { stock } from './table/stock'
import { strategies } from './table/strategies'
import { temperatures } from './table/temperatures'
import { templates } from './table/templates'
import { workOrders } from './table/workOrders'

/**
 * Each table holds some of the addresses, which `Screens` allows by making them optional;
 * `Required` then asks for the whole set here, where they meet. An address that stands in two
 * tables would silently take the entry of the later one.
 */
const table: Required<Screens> = {
  ...accounts,
  ...cabinets,
  ...detection,
  ...documents,
  ...door,
  ...finance,
  ...home,
  ...libraries,
  ...messages,
  ...modeling,
  ...onboarding,
  ...orders,
  ...organizations,
  ...session,
  ...shelves,
  ...statistics,
  ...stickers,
  ...stock,
  ...strategies,
  ...temperatures,
  ...templates,
  ...workOrders,
}

/**
 * An entry may be one screen or a list, and wrapping it before `flat` makes both a list. The two
 * of `/pages/cashPage/recordDetails` become one titled with the bare path and one ending in `: a
 * failure`. Two unnamed entries of one address would share a title.
 */
export const screens = Object.entries(table).flatMap(([path, entries]) =>
  [entries].flat().map((screen: Screen) => ({ path, screen, title: screen.name ? `${path}: ${screen.name}` : path })),
)
