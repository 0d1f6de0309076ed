/*
 * Builds the line groups and cabinets of a world, doors and stocked shelves included. The line
 * groups come first, since seedCabinets puts each cabinet into some of them. A cabinet's index
 * within its owner's fleet decides its situation, model and routes, while its place in the whole
 * world's list decides its name and address. The situation and model are then spread over the
 * doors, and shelves are filled for those doors that have been placed. Times are counted back from
 * the world's creation.
 */
import { inTurn, type Random } from '../random'
import { isMerchant, type OrganizationNode, type World } from '../world'
import { codesOf, dictionaries, type ExceptionCode } from './dictionaries'
import { allGoods, firstLibraryId } from './goods'
import type { Cabinet, Door, LineGroup, ShelfGoods } from './types/cabinet'

const HOUR = 3_600_000
const DAY = 24 * HOUR

/** What sets a cabinet apart from an enabled, powered one without faults. */
interface Situation {
  /**
   * One entry for each door, so the length is also the cabinet's number of doors. Four is the
   * limit, as the door letters in doorsOf end there.
   */
  doors: Door['operaStatus'][]
  work?: Cabinet['operaStatus']
  /**
   * Takes the place of any faults: every door then reads both without power and offline.
   */
  offPower?: true
  /** Of the last door. */
  faults?: ExceptionCode[]
  /**
   * Holds for each stocked door of the cabinet, not just the last.
   */
  lowStock?: true
}

/** Every merchant's list begins with these, so each status and each number of doors is there. */
const situations: Situation[] = [
  { doors: ['ABLE', 'ABLE'] },
  { doors: ['ABLE'], lowStock: true },
  { doors: ['ABLE', 'MERCHANT_DISABLE', 'ABLE'] },
  { doors: ['ABLE'], faults: ['MACHINE-TOP-CAMERA-EXCEPTION'] },
  { doors: ['ABLE'], offPower: true },
  { doors: ['MERCHANT_DISABLE'] },
  { doors: ['ABLE', 'ABLE', 'ABLE', 'ABLE'] },
  { doors: ['UNDISTRIBUTED'], work: 'NOT_ACTIVE', offPower: true },
  { doors: ['ORGANIZATION_DISABLE'], work: 'ORGANIZATION_DISABLE' },
  { doors: ['COMPANY_DISABLE', 'COMPANY_DISABLE'], work: 'COMPANY_DISABLE' },
  { doors: ['UNDISTRIBUTED'], faults: ['MACHINE-OFFLINE-EXCEPTION'] },
  { doors: ['FACTORY'], offPower: true },
  { doors: ['AFTER_SALE_LOCK'], faults: ['LOCK-OFFLINE-EXCEPTION', 'MACHINE-DOOR-DOWN-LOCK-OPEN-EXCEPTION'] },
  { doors: ['WAREHOUSE'] },
  { doors: ['ABLE', 'ABLE'], faults: ['MACHINE-ASS-CAMERA-EXCEPTION', 'MACHINE-DOOR-OPEN-LOCK-DOWN-EXCEPTION'] },
  { doors: ['ABLE'], faults: ['MACHINE-OFFLINE-EXCEPTION'], lowStock: true },
]

/**
 * The first two fields go on the cabinet and the other three are copied to each of its doors.
 * machineType also decides thermostat and lampModeCode in seedCabinets.
 */
type Model = Pick<Cabinet, 'machineModelCode' | 'machineType'> & Pick<Door, 'gravity' | 'nfc' | 'faceModeType'>

const models: Model[] = [
  { machineModelCode: 'QM-V520', machineType: 1, gravity: 'QMV_STANDARD_MACHINE', nfc: 'NONE', faceModeType: 'ALI' },
  { machineModelCode: 'QM-G410', machineType: 2, gravity: 'ANT_QR_GRAVITY', nfc: 'ANT_NFC', faceModeType: 'NONE' },
  { machineModelCode: 'QM-V360', machineType: 3, gravity: 'QMV_STANDARD_MACHINE', nfc: 'NONE', faceModeType: 'NONE' },
  { machineModelCode: 'QM-E300', machineType: 2, gravity: 'AIR_ECOLOGY', nfc: 'NONE', faceModeType: 'WECHAT' },
  { machineModelCode: 'QM-G620', machineType: 1, gravity: 'ANT_FACE_GRAVITY', nfc: 'ANT_NF_NFC', faceModeType: 'ALI' },
  { machineModelCode: 'QM-V210', machineType: 2, gravity: 'QMV_STANDARD_MACHINE', nfc: 'NONE', faceModeType: 'NONE' },
  { machineModelCode: 'QM-G450', machineType: 3, gravity: 'AIR_GRAVITY', nfc: 'NONE', faceModeType: 'NONE' },
]

/**
 * The order matters: LONG_NAME replaces the name at place 6 but keeps that site's address, so the
 * seventh entry has to stay the station that the long name speaks of.
 */
const sites: [name: string, scene: Cabinet['sceneType'], district: number, street: string][] = [
  ['星澜大厦', 'OFFICE', 330106, '西湖区文三路128号'],
  ['明德学院', 'SCHOOL', 330106, '西湖区留和路66号'],
  ['康宁医院', 'HOSPITAL', 330102, '上城区庆春路215号'],
  ['云帆科技园', 'OFFICE', 330108, '滨江区江陵路88号'],
  ['恒拓电子厂', 'FACTORY', 330109, '萧山区建设三路501号'],
  ['桂语公寓', 'COMMUNITY', 330105, '拱墅区湖墅南路37号'],
  ['临江客运站', 'TRANSPORT', 330102, '上城区德胜东路920号'],
  ['跃动体育馆', 'SPORT', 330108, '滨江区闻涛路310号'],
  ['栖悦酒店', 'HOTEL', 330106, '西湖区曙光路19号'],
  ['启航创业园', 'OFFICE', 330110, '余杭区文一西路1160号'],
  ['知行图书馆', 'SCHOOL', 330105, '拱墅区学院北路72号'],
  ['溪畔人才公寓', 'COMMUNITY', 330110, '余杭区良睦路256号'],
]
const spots = ['大厅', '电梯口', '休息区', '东门', '连廊']
/**
 * The index counts through the whole world's list, not one fleet. It falls on the first merchant's
 * seventh cabinet, whose situation has four doors, as the name says, provided that this fleet is
 * large enough.
 */
const LONG_NAME = { index: 6, text: '临江客运站综合交通枢纽地下一层网约车候车区B出口自动扶梯旁四门组合柜' }

/** The larger merchants, and a new one; any other has one cabinet for each situation. */
const fleetSizes: Record<number, number> = { 1211: 120, 1220: 84, 710: 24, 720: 0, 2000: 30 }
/**
 * The number of cabinets held by each organization that isn't a merchant.
 */
const UNALLOCATED = 6

/**
 * Past the listed situations, each fifth cabinet walks through the list again: index 20 takes
 * situation 4, without power, and index 25 takes situation 5, a disabled door. The others are
 * ordinary, with two doors where the index divides by 4, such as 16, 24 and 28.
 */
function situationOf(owner: OrganizationNode, index: number): Situation {
  if (!isMerchant(owner)) return { doors: ['UNDISTRIBUTED'], offPower: true, work: index % 2 ? 'NOT_ACTIVE' : 'ABLE' }
  if (index < situations.length) return inTurn(situations, index)
  if (index % 5 === 0) return inTurn(situations, index / 5)
  return { doors: index % 4 ? ['ABLE'] : ['ABLE', 'ABLE'] }
}

function shelfOf(skuGroupId: number, lowStock: boolean, random: Random): ShelfGoods[] {
  // Starting at a random place gives doors different goods. The catalogue must hold at least 14,
  // the longest shelf, or goods would repeat whatever the step.
  const first = random.between(0, allGoods.length - 1)
  // The step shares no factor with the size of the catalogue, so no goods comes twice.
  return Array.from({ length: random.between(8, 14) }, (_, place) => {
    const goods = inTurn(allGoods, first + place * 7)
    const capacity = random.pick([8, 10, 12, 16])
    // All capacities are even, so half of one is a whole number: a capacity of 10 gives bounds of
    // 5 and 10.
    const stock = lowStock ? random.between(0, 2) : random.between(capacity / 2, capacity)
    return { goods, skuGroupId, price: goods.price, capacity, stock }
  })
}

function doorsOf(
  ownerId: number,
  serial: string,
  situation: Situation,
  model: Model,
  now: number,
  random: Random,
): Door[] {
  // The QR code starts with a letter for the door and the cabinet's serial, so codes differ
  // whatever digits are drawn at the end.
  return situation.doors.map((operaStatus, index) => {
    // Only the last door gets the faults. In the situation with an assistant camera fault, that is
    // the second of two doors, and the first stays without.
    const faults = index === situation.doors.length - 1 ? (situation.faults ?? []) : []
    // The faults are copied, so that no door shares its list with the situations table.
    const machineException: ExceptionCode[] = situation.offPower
      ? ['MACHINE-OFF-POWER-EXCEPTION', 'MACHINE-OFFLINE-EXCEPTION']
      : [...faults]
    // Read from the finished list, so a loss of power and a plain offline fault have the same
    // effect on signal, speed and times.
    const offline = machineException.includes('MACHINE-OFFLINE-EXCEPTION')
    const selling = operaStatus === 'ABLE' && !offline
    // Doors not yet handed out or still at the factory get an empty shelf and endless idle days.
    // One in the warehouse counts as placed and is stocked.
    const placed = operaStatus !== 'UNDISTRIBUTED' && operaStatus !== 'FACTORY'
    const idleDays = selling ? 0 : random.between(3, 9)
    // The later of the two times matches the present state: an offline door went off at this
    // moment after 12 days online, and an online one came back now after an hour away.
    const lastChange = now - random.between(HOUR, 2 * DAY)
    return {
      doorNum: inTurn(codesOf(dictionaries.machine_opera_door), index),
      operaStatus,
      gravity: model.gravity,
      nfc: model.nfc,
      faceModeType: model.faceModeType,
      machineException,
      qrcode: `${'LRTF'[index]}${serial}${random.between(1000, 9999)}`,
      signalType: offline
        ? 'UNKNOWN'
        : random.pick(['GOOD', 'GOOD', 'GOOD', 'LIANG', 'LIANG', 'NORMAL', 'BAD'] as const),
      netSpeedType: offline ? 'TIMEOUT' : random.chance(0.9) ? 'LIANG_GOOD' : 'SLOW',
      lastOnlineTime: offline ? lastChange - 12 * DAY : lastChange,
      lastOfflineTime: offline ? lastChange : lastChange - HOUR,
      shelf: placed ? shelfOf(firstLibraryId(ownerId), situation.lowStock ?? false, random) : [],
      // In 滨江鲜食, the cabinets with two doors have been given a threshold of their own.
      skuThreshold: ownerId === 1220 && situation.doors.length === 2 ? 20 : 30,
      idleDays: placed ? idleDays : Number.POSITIVE_INFINITY,
    }
  })
}

/** The name and address of a world's nth cabinet; no two of the first 300 are alike. */
function placeOf(nth: number) {
  const [site, sceneType, addressId, street] = inTurn(sites, nth)
  // Complete passes through the sites. The floor changes with each pass and the spot after five,
  // so a site has 25 names and twelve sites have 300. For nth 62, the site is 2, the round 5, the
  // floor 1 and the spot 1 + 2 = 3.
  const round = Math.floor(nth / sites.length)
  const spot = `${(round % 5) + 1}楼${inTurn(spots, Math.floor(round / 5) + (nth % sites.length))}`
  return {
    machineName: nth === LONG_NAME.index ? LONG_NAME.text : site + spot,
    sceneType,
    addressId,
    addressDetail: `杭州市${street}${site}`,
    reportAddress: `浙江省杭州市${street}`,
  }
}

/**
 * Group ids are the merchant's id with one digit added, so merchant 2000 has 20001 to 20004 and
 * there is room for nine. The order of the names is the route number that seedCabinets goes by.
 */
export function seedLineGroups(world: World): LineGroup[] {
  return world.organizations.filter(isMerchant).flatMap(({ organizationId: merchantId }) =>
    ['城西线', '滨江线', '城北线', '夜间补货线'].map((groupName, index) => ({
      groupId: merchantId * 10 + index + 1,
      groupName,
      merchantId,
    })),
  )
}

export function seedCabinets(world: World, lineGroups: LineGroup[], random: Random): Cabinet[] {
  // Sorted as a copy, since sort would reorder the world's own organizations.
  const merchantsFirst = [...world.organizations].sort((a, b) => b.organizationType - a.organizationType)
  const fleet = merchantsFirst.flatMap((owner) => {
    // The ?? keeps the 0 of merchant 720, which has no cabinets; a merchant not in the table gets
    // one for each situation.
    const length = isMerchant(owner) ? (fleetSizes[owner.organizationId] ?? situations.length) : UNALLOCATED
    return Array.from({ length }, (_, index) => ({ owner, index }))
  })
  return fleet.map(({ owner, index }, nth) => {
    const { organizationId, organizationName } = owner
    // Leaves room for 999 cabinets in an organization before ids run into the next one's. Index 0
    // of organization 2000 gives 2000001.
    const machineId = organizationId * 1000 + index + 1
    const serial = String(machineId).padStart(7, '0')
    const situation = situationOf(owner, index)
    const model = inTurn(models, index)
    // Empty for an owner that isn't a merchant. The position in this list is the route: index 0 is
    // on routes 0 and 3, index 1 on route 1 alone, and indexes 5 and 15 are on none.
    const ownGroups = lineGroups.filter((group) => group.merchantId === organizationId)
    // Three day routes share the cabinets, but for each tenth; each sixth is on the night route as well.
    const onRoute = (route: number) => (route === 3 ? index % 6 === 0 : index % 3 === route && index % 10 !== 5)
    return {
      machineId,
      machineCode: `QM${serial}`,
      ...placeOf(nth),
      organizationId,
      organizationName,
      merchantId: isMerchant(owner) ? organizationId : undefined,
      groupIds: ownGroups.filter((_, route) => onRoute(route)).map((group) => group.groupId),
      operaStatus: situation.work ?? 'ABLE',
      powerStatus: situation.offPower ? 'OFF_POWER' : 'POWERED',
      doors: situation.doors.length,
      companyMachineStatusVOList: doorsOf(organizationId, serial, situation, model, world.createdAt, random),
      reportType: index % 2 ? 'CONTROLLER' : 'APP_REPLENISHMENT',
      allocationTime: world.createdAt - random.between(70 * DAY, 400 * DAY),
      machineExtCode: index % 3 === 2 ? '' : `ZC-${serial}`,
      machineBarcode: `SN25${serial}${random.between(10, 99)}`,
      machineModelCode: model.machineModelCode,
      machineType: model.machineType,
      thermostat: model.machineType !== 2,
      lampModeCode: model.machineType === 1 ? 'LED_DIMMABLE' : '',
      simId: `144${serial}${random.between(100, 999)}`,
      iccid: `898604${random.between(1_000_000, 9_999_999)}${serial}`,
      remark: index % 4 ? '' : '补货请走货梯，工作日9点前联系物业开门，电源在柜体左后方',
    }
  })
}
