import { perWorld } from '../world'
import type { Caller } from './accounts'
import { cabinetsOf, seesAtCabinet } from './cabinets'
import { seedWorkOrders } from './seedWorkOrders'
import type { WorkOrder } from './types/workOrder'

export type * from './types/workOrder'

/** Newest first. */
export const workOrdersOf = perWorld('workOrders', (world, random) => seedWorkOrders(world, cabinetsOf(world), random))

export function visibleWorkOrders(who: Caller) {
  const sees = seesAtCabinet(who)
  return workOrdersOf(who.world).filter((order) => sees(order.organizationId, order.machineId))
}

export const paidFor = (order: WorkOrder) => order.payments.reduce((sum, { amount }) => sum + amount, 0)

/** What a work order can wait for from the merchant. */
export const awaits = {
  check: (order: WorkOrder) => order.statusToMerchant === 2,
  parts: (order: WorkOrder) => order.faultPartsStatus === 1,
  payment: (order: WorkOrder) => order.settlementType !== 1 && (order.payStatus === 2 || order.payStatus === 4),
  correction: (order: WorkOrder) => order.statusToMerchant === 5,
}

export const awaitsMerchant = (order: WorkOrder) => Object.values(awaits).some((test) => test(order))
