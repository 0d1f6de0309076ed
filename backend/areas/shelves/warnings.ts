import type { WarnedDoor } from '../../../src/api/shelves/deadlineWarning'
import { type Caller, Refusal } from '../../http'
import { visibleCabinets } from '../../records/cabinets'
import type { Goods } from '../../records/goods'
import { onShelf, type Shelf } from '../../records/shelfRules'
import { isWithin, nextId } from '../../world'

// What the warnings of both kinds have in common.

interface Warning {
  id: number
  /** Who set it. It holds below that organization too. */
  organizationId: number
  goods: Goods
}

export const visibleWarnings = <T extends Warning>(who: Caller, all: T[]) =>
  all.filter(({ organizationId }) => who.sees(organizationId)).sort((a, b) => b.id - a.id)

export function warningIn<T extends Warning>(who: Caller, all: T[], id?: number | string) {
  const warning = visibleWarnings(who, all).find((each) => each.id === Number(id))
  if (!warning) throw new Refusal(400, '预警不存在')
  return warning
}

/** An organization has one warning of a kind for a goods: a new one takes the old one's place. */
export function addWarnings<T extends Warning>(all: T[], added: Omit<T, 'id'>[]) {
  if (added.length === 0) throw new Refusal(400, '请选择商品')
  for (const warning of added) {
    const id = nextId(all.map((each) => each.id))
    const old = all.findIndex(
      ({ organizationId, goods }) => organizationId === warning.organizationId && goods === warning.goods,
    )
    if (old >= 0) all.splice(old, 1)
    all.push({ ...warning, id } as T)
  }
}

/** The merchants' doors below an organization, as far as the caller sees them. */
export const merchantDoors = (who: Caller, organizationId = who.organization.organizationId): Shelf[] =>
  visibleCabinets(who)
    .filter(({ merchantId }) => isWithin(who.world, merchantId, organizationId))
    .flatMap((cabinet) => cabinet.companyMachineStatusVOList.map((door) => ({ cabinet, door })))

export const stockAt = ({ door }: Shelf, goods: Goods) => onShelf(door, goods)?.stock ?? 0

export const lowestStockFirst = (doors: Shelf[], goods: Goods) =>
  doors.toSorted((a, b) => stockAt(a, goods) - stockAt(b, goods))

export const cabinetCount = (doors: Shelf[]) => new Set(doors.map(({ cabinet }) => cabinet)).size

export function warnedDoor(shelf: Shelf, goods: Goods): WarnedDoor {
  const { machineName, machineCode, doors } = shelf.cabinet
  return { machineName, machineCode, doors, doorNum: shelf.door.doorNum, stock: stockAt(shelf, goods) }
}

export function wholeFrom(min: number, value: number | string, name: string) {
  if (!/^\d{1,9}$/.test(String(value)) || Number(value) < min) throw new Refusal(400, `${name}不正确`)
  return Number(value)
}
