/*
 * Finds the one reason for which a cabinet is at risk: awaited parts come before an unpaid work
 * order, and both before a disabled account.
 */
import type { Cabinet } from '../../records/cabinets'
import type { Code } from '../../records/dictionaries'
import { awaits, workOrdersOf } from '../../records/workOrders'
import type { World } from '../../world'

/** What a cabinet is, or will be, locked for. */
export function riskOf(world: World, cabinet: Cabinet): Code<'capital_risk_code'> | undefined {
  const workOrders = workOrdersOf(world).filter((order) => order.machineId === cabinet.machineId)
  if (workOrders.some(awaits.parts)) return 'WORK_ORDER_FAULT_PARTS'
  if (workOrders.some(awaits.payment)) return 'WORK_ORDER_DEBT'
  return cabinet.operaStatus === 'COMPANY_DISABLE' ? 'ACCOUNT_DEBT' : undefined
}

/**
 * Derived from the id, so it stays the same between calls and lies from 1 to 6: 1211002 leaves 4,
 * which gives 5.
 */
export const daysUntilLock = ({ machineId }: Cabinet) => (machineId % 6) + 1
