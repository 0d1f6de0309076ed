import type { Cabinet } from '../../records/cabinets'
import type { Code } from '../../records/dictionaries'
import { awaits, workOrdersOf } from '../../records/workOrders'
import type { World } from '../../world'

const BROKEN_CAMERA = 'MACHINE-TOP-CAMERA-EXCEPTION'

/**
 * What a cabinet is, or will be, locked for. Besides the open work orders, its state tells of earlier ones: a repair
 * lock waits for the faulty part, and the visit for a broken main camera hasn't been paid.
 */
export function riskOf(world: World, cabinet: Cabinet): Code<'capital_risk_code'> | undefined {
  const doors = cabinet.companyMachineStatusVOList
  const workOrders = workOrdersOf(world).filter((order) => order.machineCode === cabinet.machineCode)
  if (workOrders.some(awaits.parts) || doors.some((door) => door.operaStatus === 'AFTER_SALE_LOCK'))
    return 'WORK_ORDER_FAULT_PARTS'
  if (workOrders.some(awaits.payment) || doors.some((door) => door.machineException.includes(BROKEN_CAMERA)))
    return 'WORK_ORDER_DEBT'
  return cabinet.operaStatus === 'COMPANY_DISABLE' ? 'ACCOUNT_DEBT' : undefined
}
