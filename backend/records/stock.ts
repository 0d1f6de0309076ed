import type { World } from '../world'
import type { Caller } from './accounts'
import { type Cabinet, type CabinetFilter, type Door, matchesCabinet, visibleCabinets } from './cabinets'
import { expiryOf, expiryRulesAt } from './expiry'
import type { Goods } from './goods'
import { type Job, ledgerAt, type StockChange } from './ledger'
import { operationOf } from './organizations'

export interface CabinetDoor {
  cabinet: Cabinet
  door: Door
}

/** The merchants' doors that pass the filter, each by its own shopping code and status. */
export const visibleDoors = (who: Caller, filter: CabinetFilter = {}): CabinetDoor[] =>
  visibleCabinets(who)
    .filter((cabinet) => cabinet.merchantId !== undefined)
    .flatMap((cabinet) => cabinet.companyMachineStatusVOList.map((door) => ({ cabinet, door })))
    .filter(({ cabinet, door }) => matchesCabinet({ ...cabinet, companyMachineStatusVOList: [door] }, filter))

export const total = <Field extends string>(rows: readonly Record<Field, number>[], field: Field) =>
  rows.reduce((sum, row) => sum + row[field], 0)

/** Sales less returns, in the changes that are newer than the first one that `isStart`. */
function soldSince(changes: StockChange[], isStart: (change: StockChange) => boolean) {
  const start = changes.findIndex(isStart)
  const sales = changes.slice(0, start < 0 ? undefined : start).filter(({ sourceType }) => /^SALE/.test(sourceType))
  return Math.max(0, total(sales, 'before') - total(sales, 'after'))
}

const stockAfter = (job: Job | undefined, goods: Goods) => job?.lines.find((line) => line.goods === goods)?.after

/** How a door's stock stands, by its merchant's settings and by what has happened since the merchant has had it. */
export function stockAt(world: World, { cabinet, door }: CabinetDoor) {
  const { settings } = operationOf(world, cabinet.organizationId)
  const ledger = ledgerAt(world, door)
  const isOwn = ({ place }: Job | StockChange) => place.organizationId === cabinet.organizationId
  const jobs = ledger.jobs.filter(isOwn)
  const lastRefill = jobs.find(({ kind }) => kind !== 'INVENTORY')
  const expiryRules = expiryRulesAt(world, cabinet, door)

  const lines = door.shelf.map((each) => {
    const changes = ledger.changes.filter((change) => isOwn(change) && change.goods === each.goods)
    const isRefill = ({ sourceType }: StockChange) => sourceType === 'DISTRIBUTION'
    const expiryRule = expiryRules.find(({ goods }) => goods === each.goods)
    return {
      ...each,
      expiry: expiryRule && expiryOf(expiryRule),
      afterRefill: stockAfter(lastRefill, each.goods),
      refillTime: changes.find(isRefill)?.time,
      /** Against its capacity, or what it has sold since it was last refilled itself. */
      missing: settings.tallyType === 1 ? Math.max(0, each.capacity - each.stock) : soldSince(changes, isRefill),
      soldSinceRefill: soldSince(changes, ({ time }) => !!lastRefill && time <= lastRefill.time),
    }
  })

  const stock = total(lines, 'stock')
  const capacity = total(lines, 'capacity')
  const afterRefill = lastRefill && total(lastRefill.lines, 'after')
  const full = (settings.tallyType === 1 ? capacity : afterRefill) ?? 0
  return {
    settings,
    lines,
    stock,
    capacity,
    afterRefill,
    percentage: full > 0 && lines.length > 0 ? Math.round((stock * 100) / full) : undefined,
    isShort: lines.length > 0 && stock * 100 < full * door.skuThreshold,
    lastRefill,
    lastCount: jobs.find(({ kind }) => kind !== 'DISTRIBUTION'),
    /** Every job leaves a stock that somebody has seen. */
    lastChecked: jobs[0] && total(jobs[0].lines, 'after'),
  }
}

export type Stock = ReturnType<typeof stockAt>
