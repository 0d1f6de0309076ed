/*
 * Answers the read-only calls about cabinets: the merchants below the caller, the list, a door's
 * detail and traits, the routes and the sales of one door. Lists start from the cabinets the
 * caller sees, while calls for a single cabinet or door look it up through the caller first. The
 * stored records are then reshaped into what the client expects, with codes turned into names,
 * times into text and amounts into whole currency units. Nothing in the world is changed.
 */
import dayjs from 'dayjs'
import type {
  DoorSales,
  Machine,
  MachineDetail,
  MachineDoor,
  MachineTraits,
  Merchant,
} from '../../../src/api/cabinets/cabinet'
import type { LineGroup } from '../../../src/api/statistics/statistics'
import { formatdate } from '../../../src/utils/dates'
import { toFixedTwo } from '../../../src/utils/format'
import type { PageResult } from '../../../src/utils/records'
import { isGravity } from '../../../src/utils/statusTexts'
import { cabinetOf, doorOf } from '../../cabinetAccess'
import { apiConfig, area, caller, ok, paged } from '../../http'
import { type Cabinet, type Door, lineGroupsOf, matchesCabinet, visibleCabinets } from '../../records/cabinets'
import { dictionaries } from '../../records/dictionaries'
import { createdIn, salesOf, visibleOrders } from '../../records/orders'
import { regionPath } from '../../records/regions'
import { isMerchant, subtree } from '../../world'

const { app } = apiConfig

/**
 * Picks the fields a list row needs, so the door's other fields, such as its QR code, stay out of
 * the list.
 */
function doorRow({ operaStatus, gravity, nfc, faceModeType, machineException }: Door): MachineDoor {
  return { operaStatus, gravity, nfc, faceModeType, machineException }
}

function row(cabinet: Cabinet): Machine {
  const { machineId, machineCode, machineName, addressDetail, doors, powerStatus, operaStatus } = cabinet
  const companyMachineStatusVOList = cabinet.companyMachineStatusVOList.map(doorRow)
  return {
    machineId,
    machineCode,
    machineName,
    addressDetail,
    doors,
    powerStatus,
    operaStatus,
    companyMachineStatusVOList,
  }
}

/**
 * Describes the cabinet as seen from one door.
 */
function detail(cabinet: Cabinet, door: Door): MachineDetail {
  const { doorNum, qrcode, signalType, netSpeedType } = door
  const times = { lastOnlineTime: formatdate(door.lastOnlineTime), lastOfflineTime: formatdate(door.lastOfflineTime) }
  // The spread has to come first, since the fields after it replace the raw ones: the scene and
  // the time become text, and the list of doors shrinks to the one asked for. The address becomes
  // the region codes along its path joined by commas, or is left out if there is no path.
  return {
    ...cabinet,
    addressId:
      regionPath(cabinet.addressId)
        .map(({ regionCode }) => regionCode)
        .join() || undefined,
    sceneName: dictionaries.machine_sence_type[cabinet.sceneType],
    allocationTime: formatdate(cabinet.allocationTime),
    companyMachineStatusVOList: [{ ...doorRow(door), doorNum, qrcode, signalType, netSpeedType, ...times }],
  }
}

export const calls = area()
  .get(`${app}/organizationApp/findOrganizationMerchantByName`, (c) => {
    const { world, organization } = caller(c)
    // Starts from the organization the caller is signed in to, so others outside its subtree never
    // appear.
    const merchants = subtree(world, organization).filter(isMerchant)
    return ok<Merchant[]>(
      c,
      merchants.map(({ organizationId, organizationName }) => ({ organizationId, organizationName })),
    )
  })
  .get(`${app}/companyMachine/page`, (c) => {
    // query() gives one value per key, so the status filter, which may be repeated in the address,
    // is read again with queries() and laid over it.
    const filter = { ...c.req.query(), runningStatusTypeNums: c.req.queries('runningStatusTypeNums') }
    const found = visibleCabinets(caller(c)).filter((cabinet) => matchesCabinet(cabinet, filter))
    // The filter works on the full records; they are cut down to rows only afterwards, when fields
    // it may need can go.
    return ok<PageResult<Machine>>(c, paged(found.map(row), c.req.query()))
  })
  .get(`${app}/companyMachine/getMachineNewDetail/:machineId/:doorNum`, (c) => {
    const { cabinet, door } = doorOf(caller(c, 'machine_detail'), c.req.param())
    return ok<MachineDetail>(c, detail(cabinet, door))
  })
  .get(`${app}/companyMachine/getCompanyMachineExt`, (c) => {
    const { thermostat } = cabinetOf(caller(c), c.req.query('machineId'))
    return ok<{ thermostat: boolean }>(c, { thermostat })
  })
  .get(`${app}/companyMachine/getCompanyMachineTypeVO/:machineId`, (c) => {
    // The path is spread last, so its machineId wins over one in the query.
    const { cabinet, door } = doorOf(caller(c), { ...c.req.query(), ...c.req.param() })
    const { lampModeCode } = cabinet
    // Every kind of NFC other than NONE counts as having it.
    return ok<MachineTraits>(c, { isGravity: isGravity(door.gravity), isNFC: door.nfc !== 'NONE', lampModeCode })
  })
  .get(`${app}/merchantMachineGroup/getMachineGroupListByMachineId/:machineId`, (c) => {
    const who = caller(c, 'machine_line_group')
    const { groupIds } = cabinetOf(who, c.req.param('machineId'))
    // Keeps the order of the world's line groups rather than that of the cabinet's own groupIds.
    return ok<LineGroup[]>(
      c,
      lineGroupsOf(who.world).filter((group) => groupIds.includes(group.groupId)),
    )
  })
  .get(`${app}/orderApp/getMachineDoorAppSaleData`, (c) => {
    const who = caller(c, 'machine_sell_preview')
    const { machineId, machineDoorNumEnum: doorNum } = c.req.query()
    // Looks the door up before any sales are summed, so a cabinet or door out of reach is refused
    // instead of reported with zero sales.
    const { cabinet } = doorOf(who, { machineId, doorNum })
    // Compares with the found cabinet's id because the one from the query is text and would never
    // strictly equal a number.
    const orders = visibleOrders(who).filter((each) => each.machineId === cabinet.machineId && each.doorNum === doorNum)
    // Sums the orders since the start of the current day or month by the server's clock, not over
    // the last 24 hours or 30 days.
    const salesThis = (period: 'day' | 'month') =>
      salesOf(orders.filter((order) => createdIn(order, dayjs().startOf(period).valueOf())))
    const [month, day] = [salesThis('month'), salesThis('day')]
    // Amounts are kept in hundredths, so 1250 becomes 12.5 before it is formatted. The number of
    // orders is the day's, not the month's.
    return ok<DoorSales>(c, {
      saleTotalByMonth: toFixedTwo(month.amount / 100),
      saleTotalByDay: toFixedTwo(day.amount / 100),
      orderNum: day.count,
    })
  })
