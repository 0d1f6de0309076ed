import { perWorld } from '../world'
import type { Caller } from './accounts'
import { cabinetsOf, seesAtCabinet } from './cabinets'

/** A request to after-sales to mend a cabinet. Money is in cents, times are in milliseconds. */
export interface WorkOrder {
  id: number
  subWorkOrderCode: string
  organizationId: number
  machineId: number
  machineCode: string
  faultDesc: string
  /** 0 submitted, 1 being handled, 2 to be accepted, 3 accepted, 4 not accepted, 5 rejected, 9 finished, 10 ended. */
  statusToMerchant: 0 | 1 | 2 | 3 | 4 | 5 | 9 | 10
  /** 1 while faulty parts are to be sent back. */
  faultPartsStatus: 0 | 1
  /** 0 not settled yet, 1 nothing to pay, 2 to pay, 3 paid, 4 partly paid. */
  payStatus: 0 | 1 | 2 | 3 | 4
  cost: number
  reportTime: number
}

const cases: (Pick<WorkOrder, 'faultDesc' | 'statusToMerchant'> & Partial<WorkOrder>)[] = [
  { faultDesc: '柜内照明不亮', statusToMerchant: 1 },
  { faultDesc: '压缩机异响，制冷变慢', statusToMerchant: 2, payStatus: 1 },
  { faultDesc: '柜门玻璃起雾', statusToMerchant: 5 },
  { faultDesc: '主摄像头画面模糊', statusToMerchant: 3, payStatus: 1, faultPartsStatus: 1 },
  { faultDesc: '关门后门锁不落锁', statusToMerchant: 3, payStatus: 2, cost: 18_000 },
  { faultDesc: '主控频繁离线', statusToMerchant: 9, payStatus: 3, cost: 26_000 },
]

export const workOrdersOf = perWorld('workOrders', (world, random) =>
  cases.flatMap((each, index): WorkOrder[] => {
    const cabinet = world.persona === 'busy' && cabinetsOf(world)[index]
    if (!cabinet) return []
    return [
      {
        id: index + 1,
        subWorkOrderCode: `GD${random.between(10_000_000, 99_999_999)}`,
        organizationId: cabinet.organizationId,
        machineId: cabinet.machineId,
        machineCode: cabinet.machineCode,
        faultPartsStatus: 0,
        payStatus: 0,
        cost: 0,
        reportTime: world.createdAt - (index + 1) * 86_400_000,
        ...each,
      },
    ]
  }),
)

export function visibleWorkOrders(who: Caller) {
  const sees = seesAtCabinet(who)
  return workOrdersOf(who.world).filter((order) => sees(order.organizationId, order.machineId))
}

/** What a work order can wait for from the merchant. */
export const awaits = {
  check: (order: WorkOrder) => order.statusToMerchant === 2,
  parts: (order: WorkOrder) => order.faultPartsStatus === 1,
  payment: (order: WorkOrder) => order.payStatus === 2 || order.payStatus === 4,
  correction: (order: WorkOrder) => order.statusToMerchant === 5,
}

export const awaitsMerchant = (order: WorkOrder) => Object.values(awaits).some((test) => test(order))
