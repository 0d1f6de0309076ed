import type { Numeric } from '../../../src/utils/records'
import { type Caller, Refusal } from '../../http'
import { pickingListsOf, suggestedLines } from '../../records/pickingLists'
import { type CabinetDoor, stockAt, visibleDoors } from '../../records/stock'
import type { World } from '../../world'
import { listIdOf } from './rows'

/** A door with its generated list or, while it has none, with what is suggested for it. */
export function planAt(world: World, target: CabinetDoor) {
  const stock = stockAt(world, target)
  const list = pickingListsOf(world).get(target.door)
  const id = list || target.door.shelf.length > 0 ? listIdOf(target) : 0
  return { ...target, id, stock, list, lines: list?.lines ?? suggestedLines(stock) }
}

export type Plan = ReturnType<typeof planAt>

/** All of them, in the order asked for, or a refusal. */
export function plansOf(who: Caller, ids: Numeric[] = []): Plan[] {
  if (ids.length === 0) throw new Refusal(400, '请选择备货单')
  const doors = new Map(visibleDoors(who).map((target) => [listIdOf(target), target]))
  return [...new Set(ids.map(Number))].map((id) => {
    const target = doors.get(id)
    const plan = target && planAt(who.world, target)
    if (!plan?.id) throw new Refusal(400, '备货单不存在')
    return plan
  })
}
