/*
 * Reads the stock ledger that the caller may see and answers four queries from it: single stock
 * changes, finished jobs, the goods lines of one job, and the order ids kept with a job. The two
 * lists narrow the ledger by time and cabinet with the same predicate, add their own filters and
 * then page the result. The other two calls look up one job by its id and kind, and refuse when
 * there is none. Nothing here writes to the ledger.
 */
import type { StockChangeRecord } from '../../../src/api/stock/stock'
import type { TallyingOrder, TallyRecord, TallyRecordGoods } from '../../../src/api/stock/tallyRecord'
import type { PageResult } from '../../../src/utils/records'
import { apiConfig, area, type Caller, caller, ok, paged, Refusal } from '../../http'
import { type Job, type StockChange, visibleLedger } from '../../records/ledger'
import { salesStatusAt } from '../../records/salesStatus'
import { total, visibleDoors } from '../../records/stock'
import { matchesGoods, skuOf } from '../goods/rows'
import { factsOf, timeText } from './rows'

/**
 * The space keeps number and door apart: machine 12 with door "1" and machine 1 with door "21"
 * would otherwise both give "121".
 */
const keyOf = (machineId: number, doorNum: string) => `${machineId} ${doorNum}`

/** Without a search for cabinets, what happened at those that have moved on is listed too. */
function wantedBy(who: Caller, { machineKey, groupId, startTime, endTime }: Record<string, string | undefined>) {
  // Both bounds are required, and an empty string counts as missing. They are compared as
  // milliseconds, so text that is not a number becomes NaN and lets no entry through.
  if (!startTime || !endTime) throw new Refusal(400, '请选择时间')
  const found = visibleDoors(who, { machineKey, groupId })
  // Built once per request, so that each ledger entry costs one lookup. The set is consulted only
  // when a cabinet key or a group was given.
  const keys = new Set(found.map(({ cabinet, door }) => keyOf(cabinet.machineId, door.doorNum)))
  // The last second counts whole.
  return ({ place, time }: Job | StockChange) =>
    time >= Number(startTime) &&
    time < Number(endTime) + 1000 &&
    (!(machineKey || groupId) || keys.has(keyOf(place.machineId, place.doorNum)))
}

/**
 * A job outside the caller's visible ledger gets the same refusal as an id that does not exist. A
 * missing id becomes NaN, which equals no job's id. The kind is a predicate because the two
 * callers name kinds differently.
 */
function jobOf(who: Caller, sourceId: string | undefined, isKind: (kind: Job['kind']) => boolean) {
  const job = visibleLedger(who).jobs.find((each) => each.sourceId === Number(sourceId) && isKind(each.kind))
  if (!job) throw new Refusal(400, '理货记录不存在')
  return job
}

/**
 * Serves both a whole job's totals and a single line. For other kinds the empty object adds no
 * keys when spread.
 */
const countOf = ({ kind }: Job, before: number, counted: number) =>
  kind === 'TALLY' ? { inventoryStock: before, tallyingInventoryStock: counted } : {}

/**
 * Minutes are rounded up, so a job of 61 seconds shows 2. An empty picture list joins to an empty
 * string and is then left out like a missing one.
 */
const recordOf = (job: Job): TallyRecord => ({
  ...factsOf(job.place),
  ...countOf(job, total(job.lines, 'before'), total(job.lines, 'counted')),
  sourceId: job.sourceId,
  sourceTypeEnum: job.kind,
  machineStock: total(job.lines, 'before'),
  tallyingStock: total(job.lines, 'after'),
  operatorName: job.operator.nickName,
  updateBy: job.operator.mobile,
  time: timeText(job.time),
  timeMinute: Math.ceil((job.time - job.startTime) / 60_000),
  picture: job.pictures?.join('&$') || undefined,
  address: job.address,
  inventoryType: job.inventoryType,
})

export const calls = area()
  .basePath(apiConfig.app)

  .get('/stockHisApp/selectStockChangeApp', (c) => {
    const who = caller(c, 'index_stock')
    const query = c.req.query()
    // Without a source type in the query each entry is compared with its own type and passes. An
    // empty one is not replaced by `??` and so still filters.
    const changes = visibleLedger(who)
      .changes.filter(wantedBy(who, query))
      .filter(({ goods, sourceType }) => matchesGoods(goods, query) && (query.sourceType ?? sourceType) === sourceType)
    // Paging comes before the mapping, so goods details are looked up for the rows of one page
    // only.
    const page = paged(changes, query)
    const records = page.records.map(({ place, time, goods, sourceType, before, after, countedAlready }) => {
      const { skuName, mainImageUrl, organizationSkuTagsSkuVO } = skuOf(c, goods)
      // The size of the change without its sign: from 10 to 7 and from 7 to 10 both give 3. For
      // sales, a recorded `countedAlready` takes precedence over this difference, even when it is
      // 0.
      const changeStock = Math.abs(after - before)
      return {
        skuName,
        picture: mainImageUrl,
        organizationSkuTagsSkuVO,
        sourceType,
        changeBeforeStock: before,
        changeAfterStock: after,
        changeStock,
        sellNum: /^SALE/.test(sourceType) ? (countedAlready ?? changeStock) : undefined,
        machineName: place.machineName,
        machineCode: place.machineCode,
        changeTime: timeText(time),
      }
    })
    return ok<PageResult<StockChangeRecord>>(c, { ...page, records })
  })

  .get('/replenishmentApp/selectTallyingHisApp', (c) => {
    const who = caller(c, 'tallying_record')
    // Unlike in the change list, the source type is required here: without it no job's kind
    // matches. The default phone is contained in every string and so filters nothing, and a given
    // one may match any of the operator's values, the nickname included.
    const { sourceType, phone = '', ...query } = c.req.query()
    const jobs = visibleLedger(who)
      .jobs.filter(wantedBy(who, query))
      .filter(({ kind, operator }) => kind === sourceType && Object.values(operator).some((it) => it.includes(phone)))
    return ok<PageResult<TallyRecord>>(c, paged(jobs.map(recordOf), query))
  })

  .get('/replenishmentApp/selectTallyingHisDetailApp', (c) => {
    const who = caller(c, 'tallying_record')
    const job = jobOf(who, c.req.query('sourceId'), (kind) => kind === c.req.query('sourceType'))
    // The job's door may no longer be among the visible ones. Its lines are still listed then,
    // just without a sales status.
    const target = visibleDoors(who).find(
      ({ cabinet, door }) => cabinet.machineId === job.place.machineId && door.doorNum === job.place.doorNum,
    )
    const salesStatusOf = target && salesStatusAt(who.world, target.cabinet, target.door)
    // The final refill of an INVENTORY job is measured from the stock before it, that of other
    // jobs from the counted stock. With 5 before, 4 counted and 10 after, that is 5 or 6.
    const lines = job.lines.map(({ goods, before, counted, after, suggested = 0, confirmed = 0 }) => ({
      ...skuOf(c, goods),
      ...countOf(job, before, counted),
      dynamicSalesStatus: salesStatusOf?.(goods.skuId),
      machineStock: before,
      lastFullStock: after,
      finalReplenish: after - (job.kind === 'INVENTORY' ? before : counted),
      suggestReplenish: suggested,
      confirmReplenish: confirmed,
    }))
    return ok<TallyRecordGoods[]>(c, lines)
  })

  .get('/merchantMachineTallyingOrderApp/getMerchantMachineTallyingOrderList', (c) => {
    const { sourceId, tallyingType } = c.req.query()
    // A TALLY job is asked for as DISTRIBUTION, other kinds by their own name.
    const isKind = (kind: Job['kind']) => tallyingType === (kind === 'TALLY' ? 'DISTRIBUTION' : kind)
    const { pendingOrderIds } = jobOf(caller(c, 'tallying_record'), sourceId, isKind)
    // Null means that the job keeps no order ids at all; an empty array stays an empty list.
    return ok<TallyingOrder[] | null>(c, pendingOrderIds?.map((orderId) => ({ orderId })) ?? null)
  })
