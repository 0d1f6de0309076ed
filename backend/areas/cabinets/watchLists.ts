/*
 * Answers three paged lists: cabinets at risk of being locked, doors whose goods don't sell, and
 * the network speeds measured at one door. The first two run over the cabinets the caller can see,
 * the third over a door the caller names. Every request works out the full list of rows afresh,
 * and paged then cuts the page from it, so nothing is stored here.
 */
import type {
  NetworkSpeedRecord,
  RiskMachine,
  UnsalableDoor,
  UnsalableQuery,
} from '../../../src/api/cabinets/cabinetWatch'
import { formatdate } from '../../../src/utils/dates'
import type { PageResult } from '../../../src/utils/records'
import { doorOf } from '../../cabinetAccess'
import { apiConfig, area, type Caller, caller, ok, paged, Refusal } from '../../http'
import { seeded } from '../../random'
import { type Door, visibleCabinets } from '../../records/cabinets'
import { dictionaries } from '../../records/dictionaries'
import { isSale, visibleOrders } from '../../records/orders'
import { daysUntilLock, riskOf } from './risks'

const { app } = apiConfig

const HOUR = 3_600_000
const DAY = 24 * HOUR
const UNSALABLE_AFTER = 3 * DAY
const MEASURED_EVERY = 4 * HOUR
const MEASUREMENTS_KEPT = 90 * DAY

const riskRows = (who: Caller) =>
  visibleCabinets(who).flatMap((cabinet): RiskMachine[] => {
    const riskCode = riskOf(who.world, cabinet)
    if (!riskCode) return []
    const { machineCode, machineName, operaStatus } = cabinet
    const days = daysUntilLock(cabinet)
    // A cabinet that is ABLE still has time left; any other is taken as locked already, and the
    // same number then counts back from the creation of the world. With 5 days, the first gets
    // restDays 5 and the second a lockTime 5 days before createdAt.
    const term =
      operaStatus === 'ABLE' ? { restDays: days } : { lockTime: formatdate(who.world.createdAt - days * DAY) }
    return [{ machineCode, machineName, operaStatus, riskCode, ...term }]
  })

/** The doors that have goods, but have sold none for days; the longest wait first. */
function unsalableRows(who: Caller, { machineCode = '', organizationIds = [] }: Partial<UnsalableQuery>) {
  // Holds the latest sale of each door under the id and door number joined, such as
  // 1211002DEFAULT_DOOR. The lookup below must join them in the same way. Math.max makes the order
  // of the orders irrelevant.
  const lastSales = new Map<string, number>()
  for (const { machineId, doorNum, createTime } of visibleOrders(who).filter(isSale))
    lastSales.set(machineId + doorNum, Math.max(createTime, lastSales.get(machineId + doorNum) ?? 0))
  // An empty machineCode or organizationIds filters nothing. A door without any sale gets 0 as its
  // last one, which passes the age test, sorts it to the front and finally shows as a lastSellTime
  // of null.
  return visibleCabinets(who)
    .filter((cabinet) => cabinet.machineCode.includes(machineCode.toUpperCase()))
    .filter((cabinet) => organizationIds.length === 0 || organizationIds.includes(cabinet.organizationId))
    .flatMap((cabinet) =>
      cabinet.companyMachineStatusVOList
        .filter((door) => door.shelf.length > 0)
        .map(({ doorNum }) => ({ cabinet, doorNum, last: lastSales.get(cabinet.machineId + doorNum) ?? 0 })),
    )
    .filter(({ last }) => last < Date.now() - UNSALABLE_AFTER)
    .sort((a, b) => a.last - b.last)
    .map(
      ({ cabinet, doorNum, last }): UnsalableDoor => ({
        machineCode: cabinet.machineCode,
        machineName: cabinet.machineName,
        sceneName: dictionaries.machine_sence_type[cabinet.sceneType],
        doorNum,
        lastSellTime: last ? formatdate(last) : null,
      }),
    )
}

/** The newest first. A door that is offline measures nothing, and now and then a download fails. */
function measurements(door: Door, startTime: number, endTime: number) {
  // An offline door was last heard at lastOfflineTime, so the rows end there even if the range
  // asked for goes on.
  const heardUntil = door.machineException.includes('MACHINE-OFFLINE-EXCEPTION') ? door.lastOfflineTime : Date.now()
  const from = Math.max(startTime, Date.now() - MEASUREMENTS_KEPT)
  const until = Math.min(endTime, heardUntil)
  const usual = door.netSpeedType === 'LIANG_GOOD' ? 900 : 60
  const rows: NetworkSpeedRecord[] = []
  // Starts at a whole multiple of four hours since the epoch, so the same moments come up whatever
  // the range: with until at 10:30 UTC, the rows are for 08:00, 04:00 and so on. If until lies
  // before from, the loop doesn't run and the list is empty.
  for (let time = until - (until % MEASURED_EVERY); time >= from; time -= MEASURED_EVERY) {
    // The seed is made of the door and the moment alone, so the figures don't depend on the range
    // or page asked for.
    const random = seeded(`${door.qrcode}:${time}`)
    // With 0.5 drawn, a LIANG_GOOD door gets 900 down and 300 up, other doors 60 and 20.
    const speed = usual * (0.5 + random.next())
    rows.push({
      uploadSpeed: speed / 3,
      downloadSpeed: random.chance(0.05) ? null : speed,
      checkDate: formatdate(time),
    })
  }
  return rows
}

export const calls = area()
  .get(`${app}/companyMachine/pageOrgMachineRiskList`, (c) =>
    ok<PageResult<RiskMachine>>(c, paged(riskRows(caller(c)), c.req.query())),
  )
  .post(`${app}/companyUnsellMachine/page`, async (c) => {
    const query = await c.req.json<UnsalableQuery>()
    return ok<PageResult<UnsalableDoor>>(c, paged(unsalableRows(caller(c), query), query))
  })
  .get(`${app}/companyMachine/getPageMachineNetWork`, (c) => {
    const query = c.req.query()
    const { door } = doorOf(caller(c, 'machine_detail'), query)
    const [startTime, endTime] = [Number(query.startTime), Number(query.endTime)]
    // Written as a negation so that NaN, which a missing or malformed time turns into, is refused
    // too; startTime > endTime would let it through.
    if (!(startTime <= endTime)) throw new Refusal(400, '时间范围不正确')
    return ok<PageResult<NetworkSpeedRecord>>(c, paged(measurements(door, startTime, endTime), query))
  })
