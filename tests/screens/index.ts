// How each screen of the app is reached. An address without an entry doesn't pass the type check.

import type { Screen, Screens } from './screen'
import { accounts } from './table/accounts'
import { cabinets } from './table/cabinets'
import { devices } from './table/devices'
import { doors } from './table/doors'
import { finance } from './table/finance'
import { home } from './table/home'
import { libraries } from './table/libraries'
import { modeling } from './table/modeling'
import { onboarding } from './table/onboarding'
import { orderDetails } from './table/orderDetails'
import { orders } from './table/orders'
import { organizations } from './table/organizations'
import { service } from './table/service'
import { session } from './table/session'
import { shelves } from './table/shelves'
import { stock } from './table/stock'
import { strategies } from './table/strategies'
import { templates } from './table/templates'

const table: Required<Screens> = {
  ...accounts,
  ...cabinets,
  ...devices,
  ...doors,
  ...finance,
  ...home,
  ...libraries,
  ...modeling,
  ...onboarding,
  ...orderDetails,
  ...orders,
  ...organizations,
  ...service,
  ...session,
  ...shelves,
  ...stock,
  ...strategies,
  ...templates,
}

export const screens = Object.entries(table).flatMap(([path, entries]) =>
  [entries].flat().map((screen: Screen) => ({ path, screen, title: screen.name ? `${path}: ${screen.name}` : path })),
)
