/*
 * Lists, sets, changes and deletes the warnings that goods at a merchant's doors are about to
 * expire. Each request turns the caller into a view of the world, picks a rule by id among those
 * the caller may see, and derives the status and the number of cabinets afresh for the answer.
 * Changes write straight into the world's rule list, so input has to be checked before anything is
 * assigned. Doors travel as numbers in the range lists but are stored by their code.
 */
import dayjs from 'dayjs'
import type { Context } from 'hono'
import type {
  DoorFilter,
  ExpiryRange,
  ExpiryWarning,
  ExpiryWarningDoor,
  NewExpiryWarning,
  WarnedDoor,
} from '../../../src/api/shelves/deadlineWarning'
import { findDictValueStr } from '../../../src/utils/cabinetCode'
import type { PageResult } from '../../../src/utils/records'
import { doorOf } from '../../cabinetAccess'
import { apiConfig, area, type Caller, caller, ok, paged, Refusal } from '../../http'
import { matchesCabinet } from '../../records/cabinets'
import { dictionaries } from '../../records/dictionaries'
import { coversDoor, type ExpiryRule, expiryOf, expiryRulesOf } from '../../records/expiry'
import type { Shelf } from '../../records/shelfRules'
import { goodsOf, matchesGoods, skuOf } from '../goods/rows'
import {
  addWarnings,
  cabinetCount,
  lowestStockFirst,
  merchantDoors,
  visibleWarnings,
  warnedDoor,
  warningIn,
  wholeFrom,
} from './warnings'

/**
 * Refuses an unknown id and one the caller may not see with the same message. The result is the
 * stored rule itself, which the update routes below change in place.
 */
const ruleOf = (who: Caller, id?: number | string) => warningIn(who, expiryRulesOf(who.world), id)

/**
 * Starts from the doors the caller can see, so two callers may get different counts for the same
 * rule. Whether the rule reaches a door is left to coversDoor.
 */
const coveredDoors = (who: Caller, rule: ExpiryRule) =>
  merchantDoors(who).filter(({ cabinet, door }) => coversDoor(who.world, rule, cabinet, door))

/**
 * Absent filters become empty strings, and an empty machineCode is part of any code. The typed
 * code is put in upper case first, so "ab1" finds a cabinet whose code contains "AB1".
 */
const matching = (doors: Shelf[], { machineCode = '', machineName, groupId = '' }: Partial<DoorFilter>) =>
  doors
    .filter(({ cabinet }) => cabinet.machineCode.includes(machineCode.toUpperCase()))
    .filter(({ cabinet }) => matchesCabinet(cabinet, { machineName, groupId: String(groupId) }))

/**
 * No status or count is stored with the rule: both are worked out for each answer. A rule without
 * doors is one for all cabinets, which is how 'ALL' is told from 'PART'.
 */
const rowOf = (c: Context, who: Caller, rule: ExpiryRule): ExpiryWarning => ({
  ...skuOf(c, rule.goods),
  ...expiryOf(rule),
  id: rule.id,
  expireTime: `${rule.expireDate} 00:00:00`,
  warnSkuDays: rule.warnDays,
  warnMachineType: rule.doors ? 'PART' : 'ALL',
  warnMachineNum: cabinetCount(coveredDoors(who, rule)),
})

/** In these lists a door has its number, not its code. */
const rangeRow = ({ cabinet, door }: Shelf): ExpiryWarningDoor => ({
  machineId: cabinet.machineId,
  machineCode: cabinet.machineCode,
  machineName: cabinet.machineName,
  sceneName: dictionaries.machine_sence_type[cabinet.sceneType],
  doors: cabinet.doors,
  doorNum: String(cabinet.companyMachineStatusVOList.indexOf(door) + 1),
})

/**
 * Turns the range of a request into what a rule stores: undefined for all doors, otherwise a list
 * that is never empty.
 */
function doorsIn(who: Caller, { warnMachineType, merchantMachineSkuList }: ExpiryRange) {
  if (warnMachineType === 'ALL') return undefined
  if (!merchantMachineSkuList?.length) throw new Refusal(400, '请选择货柜')
  return merchantMachineSkuList.map(({ machineId, doorNum, sourceType }) => {
    // The request names a door by its number, as rangeRow gave it out, so the number is turned
    // into the code before the lookup.
    const { cabinet, door } = doorOf(who, { machineId, doorNum: findDictValueStr(doorNum ?? '') })
    if (sourceType !== 'ADVENT') throw new Refusal(400, '货柜范围不正确')
    // Stored from the door that was found rather than from the request, so the rule holds the
    // door's code and not its number.
    return { machineId: cabinet.machineId, doorNum: door.doorNum }
  })
}

/**
 * Hands the term back unchanged, so that callers can spread or assign it in one step. A date that
 * would already put the goods in a warning state is refused: with warnDays 3, the status has to be
 * NO_ADVENT on the day the rule is set.
 */
function checked(term: Pick<ExpiryRule, 'expireDate' | 'warnDays'>) {
  if (!dayjs(term.expireDate).isValid()) throw new Refusal(400, '到期时间不正确')
  // Has to follow the test for a valid date, because expiryOf works from that date.
  if (expiryOf(term).adventSkuStatus !== 'NO_ADVENT') throw new Refusal(400, '到期时间需晚于提前预警天数')
  return term
}

export const calls = area()
  .basePath(apiConfig.app)

  .post('/adventSku/page', async (c) => {
    const [who, query] = [caller(c, 'index_deadline_sku_list'), await c.req.json()]
    // The status filter comes after rowOf, since the status exists only on the finished row.
    // Without a status in the query each row is compared with its own and stays.
    const rows = visibleWarnings(who, expiryRulesOf(who.world))
      .filter(({ goods }) => matchesGoods(goods, query))
      .map((rule) => rowOf(c, who, rule))
      .filter(({ adventSkuStatus }) => adventSkuStatus === (query.adventSkuStatus ?? adventSkuStatus))
    return ok<PageResult<ExpiryWarning>>(c, paged(rows, query))
  })

  .get('/adventSku/getAdventSkuInfo/:id', (c) => {
    const who = caller(c)
    return ok<ExpiryWarning>(c, rowOf(c, who, ruleOf(who, c.req.param('id'))))
  })

  .get('/adventSku/getMerchantAdventSkuCensus/:id', (c) => {
    const who = caller(c)
    // Counts cabinets, not doors: a cabinet with both doors covered adds 1.
    const totalMachineCount = cabinetCount(coveredDoors(who, ruleOf(who, c.req.param('id'))))
    return ok<{ totalMachineCount: number }>(c, { totalMachineCount })
  })

  .post('/adventSku/getAdventSkuMachinePage', async (c) => {
    const [who, query] = [caller(c), await c.req.json()]
    const rule = ruleOf(who, query.sourceId)
    // Sorted before paging, so the emptiest doors are on the first page and not merely first
    // within each page.
    const doors = lowestStockFirst(matching(coveredDoors(who, rule), query), rule.goods)
    const rows = doors.map((shelf) => warnedDoor(shelf, rule.goods))
    return ok<PageResult<WarnedDoor>>(c, paged(rows, query))
  })

  .post('/companyMachineSku/getAllMachineList', async (c) => {
    const [who, query] = [caller(c), await c.req.json()]
    // When a rule is being edited, the doors to choose from are those below the organization that
    // set it. Without a sourceId the argument is undefined and merchantDoors falls back to the
    // caller's own organization.
    const doors = merchantDoors(who, query.sourceId && ruleOf(who, query.sourceId).organizationId)
    return ok<ExpiryWarningDoor[]>(c, matching(doors, query).map(rangeRow))
  })

  .post('/companyMachineSku/getSelectedMachineList', async (c) => {
    const [who, query] = [caller(c), await c.req.json()]
    return ok<ExpiryWarningDoor[]>(c, coveredDoors(who, ruleOf(who, query.sourceId)).map(rangeRow))
  })

  .post('/adventSku/insertBatchMerchantAdventSkuConfig', async (c) => {
    const who = caller(c, 'index_hot_addAndDel')
    // The whole batch is checked and built before anything is stored, so one refused entry leaves
    // the rules as they were. At least 1 day of warning is required.
    const added = (await c.req.json<(NewExpiryWarning & ExpiryRange)[]>()).map((entry) => ({
      organizationId: who.organization.organizationId,
      goods: goodsOf(entry.skuId),
      ...checked({ expireDate: entry.expireTimeText, warnDays: wholeFrom(1, entry.adventDay, '提前预警天数') }),
      doors: doorsIn(who, entry),
    }))
    // An empty batch is refused in here. A new rule replaces the one the same organization had for
    // the same goods, and if a batch names a goods twice the later entry stays.
    addWarnings(expiryRulesOf(who.world), added)
    return ok<boolean>(c, true)
  })

  .get('/adventSku/updateMerchantAdventSkuExpireTimeConfig/:id/:time{\\d{13}}', (c) => {
    const rule = ruleOf(caller(c), c.req.param('id'))
    const expireDate = new Date(Number(c.req.param('time'))).toISOString().slice(0, 10)
    // checked throws before Object.assign runs, so a refused date leaves the rule untouched. The
    // rule's present warnDays are tested together with the new date.
    Object.assign(rule, checked({ expireDate, warnDays: rule.warnDays }))
    return ok<boolean>(c, true)
  })

  .get('/adventSku/updateMerchantAdventSkuAdventDayConfig/:id/:days', (c) => {
    ruleOf(caller(c), c.req.param('id')).warnDays = wholeFrom(1, c.req.param('days'), '提前预警天数')
    return ok<boolean>(c, true)
  })

  .post('/adventSku/updateMerchantAdventSkuMachineTypeConfig', async (c) => {
    const [who, range] = [caller(c), await c.req.json<ExpiryRange & { id: number }>()]
    const rule = ruleOf(who, range.id)
    // The range is replaced as a whole: doors missing from the request are dropped, and 'ALL'
    // clears the list. A refusal in doorsIn comes before the assignment.
    rule.doors = doorsIn(who, range)
    return ok<boolean>(c, true)
  })

  .get('/adventSku/deleteMerchantAdventSkuConfig/:id', (c) => {
    const who = caller(c, 'index_hot_addAndDel')
    const rules = expiryRulesOf(who.world)
    // ruleOf returns the very object held in the list, so indexOf finds it. An id that is unknown
    // or out of sight throws before splice, which would otherwise get -1 and remove the last rule.
    rules.splice(rules.indexOf(ruleOf(who, c.req.param('id'))), 1)
    return ok<boolean>(c, true)
  })
