/*
 * Lets the app list, generate, withdraw, inspect and edit picking lists. The shared state is a map
 * in the world from a door to its list: a door with an entry is confirmed, and one without shows
 * suggestions instead. Requests first turn ids or door details into plans, which join door, stock
 * and list, then check them, and only then change the map. Generating and editing both store
 * through `generate`, while withdrawing either unlocks the list or removes its entry.
 */
import type { PickingListState } from '../../../src/api/door/replenishment'
import type {
  PickingListChange,
  PickingListDetail,
  PickingListRow,
  PickingListSubmission,
  ReplenishmentStatus,
  SaveOrLock,
} from '../../../src/api/stock/pickingList'
import type { PageResult } from '../../../src/utils/records'
import { doorOf } from '../../cabinetAccess'
import { apiConfig, area, type Caller, caller, done, ok, paged, Refusal } from '../../http'
import { isOnShelf, type PickingLine, pickingListsOf } from '../../records/pickingLists'
import { salesStatusAt } from '../../records/salesStatus'
import { visibleDoors } from '../../records/stock'
import { goodsOf, skuOf } from '../goods/rows'
import { type Plan, planAt, plansOf } from './plans'
import { sortedBy, stockRowOf, stockStatusOf, timeText } from './rows'

/**
 * Counted for each direction by itself, so 50 refills and 50 removals fit in one list.
 */
const MOST_LINES = 50

const statusOf = ({ list }: Plan): ReplenishmentStatus => (list ? 'CONFIRMED' : 'UNCONFIRMED')
/**
 * Undefined without a list; otherwise the presence of a lock time alone decides.
 */
const lockOf = ({ list }: Plan): SaveOrLock | undefined => list && (list.lockTime ? 'LOCK' : 'SAVE')

const factsOf = (plan: Plan) => ({
  ...stockRowOf(plan, plan.stock),
  skuStock: plan.stock.lastChecked,
  machineRemark: plan.cabinet.remark || null,
  confirmTime: timeText(plan.list?.confirmTime),
  lockTime: timeText(plan.list?.lockTime),
})

/**
 * The order of the two statuses is their priority: a single EXPIRE line outweighs any number of
 * ADVENT lines.
 */
const rowOf = (plan: Plan): PickingListRow => ({
  ...factsOf(plan),
  replenishmentId: plan.id,
  replenishmentSaveLock: lockOf(plan),
  adventSkuStatus: ['EXPIRE', 'ADVENT'].find((status) =>
    plan.stock.lines.some(({ expiry }) => expiry?.adventSkuStatus === status),
  ),
})

/**
 * The keys are the values the client sends as `sortFiled`. With an unlisted name no plan has a
 * value, so all rank equal and keep their order.
 */
const sorts: Record<string, (plan: Plan) => number | undefined> = {
  stockPercentageTotal: ({ stock }) => stock.percentage,
  confirmTime: ({ list }) => list?.confirmTime,
  lockTime: ({ list }) => list?.lockTime,
}

/** The list that a door's details name; 0 stands for whichever it has. */
function namedPlan(who: Caller, named: Partial<Omit<PickingListSubmission, 'skus' | 'saveOrLock'>>) {
  const plan = planAt(who.world, doorOf(who, named))
  // An id that belongs to another door is refused, so a client cannot change one door while naming
  // the list of another. A missing id becomes NaN and is refused too.
  if (![0, plan.id].includes(Number(named.replenishmentId))) throw new Refusal(400, '备货单不存在')
  return plan
}

/**
 * Entries marked for deletion go before the checks, so goods that have left the shelf can still be
 * taken off a list.
 */
const keptOf = (entries: PickingListChange[]) => entries.filter(({ operateSkuType }) => operateSkuType !== 'DEL_SKU')

/**
 * Turns a submitted entry into a line to store. The suggested number comes from the current plan
 * and not from the client: if the plan suggests 6 and the user confirms 4, both numbers are kept.
 */
function lineOf(plan: Plan, { skuId, operateType: direction, confirmReplenish }: PickingListChange): PickingLine {
  const goods = goodsOf(skuId)
  if (!isOnShelf(plan.door, goods)) throw new Refusal(400, `${goods.skuName}已被下架`)
  if (direction !== 'REPLENISHMENT' && direction !== 'REMOVE_SKU') throw new Refusal(400, '操作类型不正确')
  // The integer test comes first, so strings, fractions and NaN never reach the range test. 1 and
  // 999 are the outermost numbers accepted.
  if (!Number.isInteger(confirmReplenish) || confirmReplenish < 1 || confirmReplenish > 999)
    throw new Refusal(400, '商品数量不正确')
  // Goods the plan does not hold in this direction were added by hand and count as 0 suggested.
  const suggested = plan.lines.find((line) => line.goods === goods && line.direction === direction)?.suggested ?? 0
  return { goods, direction, suggested, confirmed: confirmReplenish }
}

/** All or none. */
function generate({ world }: Caller, plans: Plan[], saveOrLock: SaveOrLock) {
  // Both checks cover the whole batch before the loop stores anything, so a refusal leaves every
  // door as it was.
  if (saveOrLock !== 'SAVE' && saveOrLock !== 'LOCK') throw new Refusal(400, '操作类型不正确')
  if (plans.some(({ stock }) => !stock.settings.usedReplenishment)) throw new Refusal(400, '未开启使用备货单')
  for (const { door, list, lines } of plans) {
    const lockTime = saveOrLock === 'LOCK' ? Date.now() : undefined
    // Replaces the door's entry. An edited list keeps its first confirmation time, while the lock
    // time is set anew or cleared according to this request.
    pickingListsOf(world).set(door, { lines, confirmTime: list?.confirmTime ?? Date.now(), lockTime })
  }
}

export const calls = area()
  .basePath(apiConfig.app)

  .get('/replenishmentApp/selectReplenishmentAppIPage', (c) => {
    const who = caller(c, 'picking_list')
    const { machineKey, groupId, operateStatus, stockStatus, saveLock, sortFiled = '', ...query } = c.req.query()
    // Which filter applies depends on the list: doors that have one are narrowed by `saveLock`,
    // and doors without one appear only if their settings use picking lists. A request without
    // `replenishmentStatus` matches no door.
    const plans = visibleDoors(who, { machineKey, groupId, operaStatus: operateStatus })
      .map((target) => planAt(who.world, target))
      .filter((plan) => statusOf(plan) === query.replenishmentStatus)
      .filter((plan) => (plan.list ? !saveLock || saveLock === lockOf(plan) : plan.stock.settings.usedReplenishment))
      .filter(({ stock }) => !stockStatus || stockStatus === stockStatusOf(stock))
    // Sorting works on the plans because the finished rows hold times and percentages as text.
    const rows = sortedBy(plans, (plan) => sorts[sortFiled]?.(plan), query.sortType).map(rowOf)
    return ok<PageResult<PickingListRow>>(c, paged(rows, query))
  })

  .post('/replenishmentSkuApp/oneKeyGenerationReplenishmentApp', async (c) => {
    const who = caller(c, 'picking_list_created')
    const { replenishmentIds, saveOrLock } = await c.req.json<{ replenishmentIds: number[]; saveOrLock: SaveOrLock }>()
    const plans = plansOf(who, replenishmentIds)
    // Without this check, a door that already has a list would get its lock set or cleared by a
    // request meant to create one.
    if (plans.some(({ list }) => list)) throw new Refusal(400, '部分备货单已生成，请刷新后重试')
    generate(who, plans, saveOrLock)
    return done(c)
  })

  .post('/replenishmentApp/delReplenishmentApp', async (c) => {
    const who = caller(c, 'picking_list_delete')
    const body = await c.req.json<{ replenishmentIds: number[]; replenishmentStatus: ReplenishmentStatus }>()
    const plans = plansOf(who, body.replenishmentIds)
    // Checked for the whole batch first, so that no list is changed when another in the batch is
    // already gone.
    if (plans.some(({ list }) => !list)) throw new Refusal(400, '部分备货单已撤销或已配货，请刷新后重试')
    for (const { door, list } of plans) {
      // For CONFIRMED the list stays and merely loses its lock, which makes it editable again. For
      // the other status the entry goes, and the door falls back to suggestions.
      if (list && body.replenishmentStatus === 'CONFIRMED') list.lockTime = undefined
      else pickingListsOf(who.world).delete(door)
    }
    return done(c)
  })

  .get('/replenishmentSkuApp/replenishmentSkuApp', (c) => {
    const who = caller(c, 'picking_list_detail')
    const plan = namedPlan(who, c.req.query())
    const salesStatusOf = salesStatusAt(who.world, plan.cabinet, plan.door)
    const lines = plan.lines.map(({ goods, direction, suggested, confirmed }) => {
      // A stored list can name goods that the door's stock lines lack. The line is still shown
      // then, without expiry, sales status or stock figures.
      const onSale = plan.stock.lines.find((line) => line.goods === goods)
      return {
        ...skuOf(c, goods),
        ...onSale?.expiry,
        dynamicSalesStatus: onSale && salesStatusOf(goods.skuId),
        machineSkuStock: onSale?.stock,
        lastFullStock: onSale?.afterRefill,
        suggestReplenish: suggested,
        confirmReplenish: plan.list && confirmed,
        replenishmentType: direction,
        operateType: direction,
        categoryMainId: goods.mainCategory.id,
        categorySubId: goods.subCategory.id,
      }
    })
    return ok<PickingListDetail>(c, {
      ...factsOf(plan),
      address: plan.cabinet.addressDetail,
      machineStatus: stockStatusOf(plan.stock),
      replenishmentStatus: statusOf(plan),
      saveOrLock: lockOf(plan),
      getReplenishmentDetailList: lines,
    })
  })

  .post('/replenishmentSkuApp/verifyReplenishmentDetail', async (c) => {
    const who = caller(c, 'picking_list_detail')
    const body = await c.req.json<{ machineCode: string; doorNum: string; skus?: PickingListChange[] }>()
    // The client sends the cabinet's code, while the door is looked up by machine id.
    const machineId = visibleDoors(who).find(({ cabinet }) => cabinet.machineCode === body.machineCode)?.cabinet
      .machineId
    const { door, lines } = planAt(who.world, doorOf(who, { machineId, doorNum: body.doorNum }))
    // With `skus` the client's unsaved edits are checked, without them the lines of the plan
    // itself. An empty array counts as given and checks nothing.
    const listed = body.skus ? keptOf(body.skus).map(({ skuId }) => goodsOf(skuId)) : lines.map(({ goods }) => goods)
    const gone = listed.filter((goods) => !isOnShelf(door, goods)).map(({ skuId, skuName }) => ({ skuId, skuName }))
    return ok<PickingListState>(c, { replenishmentSkuErrorList: gone.length > 0 ? gone : undefined })
  })

  .post('/replenishmentSkuApp/addReplenishmentDetailSkuToApp', async (c) => {
    const who = caller(c, 'picking_list_detail')
    const body = await c.req.json<PickingListSubmission>()
    const plan = namedPlan(who, body)
    // A locked list has to be unlocked through the delete call before it can be edited.
    if (plan.list?.lockTime) throw new Refusal(400, '备货单已锁定，不可修改')
    const lines = keptOf(body.skus).map((entry) => lineOf(plan, entry))
    if (lines.length === 0) throw new Refusal(400, '备货单不能没有商品')
    // The same goods may not appear twice even in opposite directions: three lines over two goods
    // give 2 < 3 and are refused.
    if (new Set(lines.map(({ goods }) => goods)).size < lines.length) throw new Refusal(400, '商品重复')
    if (lines.some((line) => lines.filter(({ direction }) => direction === line.direction).length > MOST_LINES))
      throw new Refusal(400, `补货和撤货商品各不能超过${MOST_LINES}个`)
    // The submitted lines take the place of the plan's, so whatever was not sent is dropped. Door,
    // stock and list stay, which the checks and the confirmation time in `generate` rely on.
    generate(who, [{ ...plan, lines }], body.saveOrLock)
    return done(c)
  })
