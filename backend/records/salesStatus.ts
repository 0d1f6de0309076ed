import type { SalesStatus } from '../../src/api/goods/goods'
import type { World } from '../world'
import type { Cabinet, Door } from './cabinets'
import { ordersOf, soldGoods } from './orders'

const WEEK = 7 * 86_400_000

/** How each goods has sold at a door in the last week; nothing for an ordinary one, or where its owner is newer than that. */
export function salesStatusAt(world: World, { machineId, allocationTime }: Cabinet, { doorNum }: Door) {
  const sold = ordersOf(world)
    .filter((order) => order.machineId === machineId && order.doorNum === doorNum)
    .filter((order) => order.createTime > Date.now() - WEEK)
    .flatMap(soldGoods)
  return (skuId: number): SalesStatus | undefined => {
    if (allocationTime > Date.now() - WEEK) return undefined
    const count = sold.reduce((sum, each) => sum + (each.goods.skuId === skuId ? each.count : 0), 0)
    if (count >= 6) return 'HEAT_SALABLE'
    return (['UNSALABLE', 'LOW_SALABLE'] as const)[count]
  }
}
