import type { Direction } from '../../src/api/door/replenishment'
import { perWorld } from '../world'
import { cabinetsOf, type Door } from './cabinets'
import { allGoods, type Goods } from './goods'
import { operationOf } from './organizations'
import type { Stock } from './stock'

export interface PickingLine {
  goods: Goods
  direction: Direction
  suggested: number
  confirmed: number
}

/** What is planned for a door's next distribution, which uses it up. Only a locked one can be carried out. */
interface PickingList {
  lines: PickingLine[]
  confirmTime: number
  /** Missing while it isn't locked. */
  lockTime?: number
}

const MINUTE = 60_000

const planned = (goods: Goods, direction: Direction, count: number) => ({
  goods,
  direction,
  suggested: count,
  confirmed: count,
})

/** Takes out what has expired, and puts in what is missing by the merchant's rule. */
export const suggestedLines = ({ lines, settings }: Stock): PickingLine[] =>
  lines
    .map(({ goods, stock, expiry, missing, soldSinceRefill }) => {
      if (expiry?.adventSkuStatus === 'EXPIRE') return planned(goods, 'REMOVE_SKU', stock)
      const isByCabinet = settings.tallyType === 2 && settings.merchantSellComputeRule === 2
      return planned(goods, 'REPLENISHMENT', isByCabinet ? soldSinceRefill : missing)
    })
    .filter(({ suggested }) => suggested > 0)

/** Fills the first four goods that have room, and takes one piece out of the fullest other. */
function firstLines({ shelf }: Door): PickingLine[] {
  const filled = shelf.filter(({ stock, capacity }) => stock < capacity).slice(0, 4)
  const fullest = shelf.filter((each) => each.stock > 0 && !filled.includes(each)).sort((a, b) => b.stock - a.stock)
  return [
    ...filled.map(({ goods, stock, capacity }) => planned(goods, 'REPLENISHMENT', capacity - stock)),
    ...fullest.slice(0, 1).map(({ goods }) => planned(goods, 'REMOVE_SKU', 1)),
  ]
}

export const isOnShelf = (door: Door, goods: Goods) => door.shelf.some((each) => each.goods.skuId === goods.skuId)

/** By the end of a cabinet's code. */
const seeds: Record<number, (door: Door) => { isLocked: boolean; lines: PickingLine[] }> = {
  2: (door) => ({ isLocked: true, lines: firstLines(door) }),
  6: (door) => ({ isLocked: false, lines: firstLines(door) }),
  14: (door) => {
    const gone = allGoods.filter((goods) => !isOnShelf(door, goods)).slice(0, 2)
    return { isLocked: true, lines: [...firstLines(door), ...gone.map((goods) => planned(goods, 'REPLENISHMENT', 6))] }
  },
}

/** The lists that have been generated. Change it in place. */
export const pickingListsOf = perWorld('pickingLists', (world) => {
  const lists = new Map<Door, PickingList>()
  for (const { machineId, merchantId, companyMachineStatusVOList } of cabinetsOf(world)) {
    const [seed, [door]] = [seeds[machineId % 1000], companyMachineStatusVOList]
    if (!(seed && door && merchantId && operationOf(world, merchantId).settings.usedReplenishment)) continue
    const { isLocked, lines } = seed(door)
    const confirmTime = world.createdAt - (10 + (machineId % 1000)) * MINUTE
    lists.set(door, { lines, confirmTime, lockTime: isLocked ? confirmTime + 5 * MINUTE : undefined })
  }
  return lists
})

/** The goods of a list that the door no longer sells. */
export const offShelfGoods = (door: Door, list?: PickingList) =>
  (list?.lines ?? []).map(({ goods }) => goods).filter((goods) => !isOnShelf(door, goods))
