/*
 * Makes up sixty days of orders for the merchants that have cabinets, counting back from the
 * moment the world was created. One pool of consumers is drawn first and shared by the merchants.
 * For each day the times come first, newest at place 0, and that place then steers the door, the
 * consumer, the size of the purchase and the story. An order starts as one paid purchase, a story
 * may change it in place, and only then is it summarized. Draws come from one random in a fixed
 * order, so an added draw shifts what follows it.
 */
import dayjs from 'dayjs'
import { inTurn, type Random } from '../random'
import { isMerchant, type OrganizationNode, type World } from '../world'
import { charge, type NewItem, numbered, partId, summarize } from './orderBook'
import { HOUR, storyTeller } from './seedOrderStories'
import type { Cabinet, Door } from './types/cabinet'
import type { Order, OrderFacts, SubOrder } from './types/order'

const DAYS = 60

/** The company with creation types of its own. */
const PARTNER_COMPANY = 7

type Consumer = Pick<Order, 'customerId' | 'phone' | 'ifType'>

/** Comes to every merchant each fifth day, today too: once to buy, once only to look. */
const REGULAR = { customerId: 500_000, phone: '13912345678', ifType: 'wxpay' } satisfies Consumer

/** The first ones more often than the last: there are busy doors and faithful consumers. */
const favour = <T>(items: T[], random: Random) => inTurn(items, Math.floor(random.next() ** 1.6 * items.length))

function consumersOf(count: number, random: Random): Consumer[] {
  // A phone ends in 1000 + index, four digits for the 900 consumers made here, so no two are
  // alike. Index 11, 23, 35 and so on have no phone, and index 9, 34, 59 and so on pay by card.
  return Array.from({ length: count }, (_, index) => ({
    customerId: REGULAR.customerId + index + 1,
    phone:
      index % 12 === 11
        ? undefined
        : `${random.pick([135, 150, 177, 186])}${random.between(1000, 9999)}${1000 + index}`,
    ifType: index % 25 === 9 ? 'qinlincardpay' : random.chance(0.55) ? 'wxpay' : 'alipay',
  }))
}

function createTypeOf(
  { ifType }: Consumer,
  door: Door,
  merchant: OrganizationNode,
  random: Random,
): Order['createType'] {
  // Decided before the partner check, so a card payer keeps a card type even at the partner
  // company.
  if (ifType === 'qinlincardpay') return random.chance(0.5) ? 'CARD' : 'QILIN_CARD'
  const wechat = ifType === 'wxpay'
  if (merchant.companyId === PARTNER_COMPANY && random.chance(0.3))
    return wechat ? 'KELVARA_WX_APPLETS' : 'KELVARA_ALI_APPLETS'
  if (wechat) return door.faceModeType === 'WECHAT' ? 'WX_FACE' : 'WX_APPLETS'
  // NFC goes before the face mode: a door with both gives an Alipay consumer AV_ALI_NFC.
  if (door.nfc !== 'NONE') return 'AV_ALI_NFC'
  return door.faceModeType === 'ALI' && random.chance(0.6) ? 'ALI_FACE' : 'ALI_APPLETS'
}

function unitsOf({ shelf }: Door, kinds: number, random: Random): NewItem[] {
  const first = random.between(0, shelf.length - 1)
  return Array.from({ length: kinds }, (_, index) => {
    const { goods, price } = inTurn(shelf, first + index)
    const unit = charge({ skuId: goods.skuId, skuName: goods.skuName, goods, price }, 'RECOG')
    // Two pieces of a goods are two entries, not a quantity, so five kinds give five to ten items.
    return random.chance(0.15) ? [unit, unit] : [unit]
  }).flat()
}

/** Newest first, from seven in the morning; in a day too young for that, from midnight. */
function timesOf(count: number, midnight: number, now: number, random: Random): number[] {
  const end = Math.min(now, midnight + 23 * HOUR - 1)
  // The window is never cut to less than an hour by the morning start: at 8:30 it runs from 7:00,
  // at 7:30 still from midnight.
  const start = end > midnight + 8 * HOUR ? midnight + 7 * HOUR : midnight
  return Array.from({ length: count }, () => random.between(start, end)).sort((a, b) => b - a)
}

function merchantOrders(
  merchant: OrganizationNode,
  cabinets: Cabinet[],
  everyone: Consumer[],
  now: number,
  random: Random,
): Order[] {
  const { organizationId: merchantId, organizationName: merchantName } = merchant
  const perDay = Math.max(16, cabinets.length / 2)
  // Small merchants draw from fewer people, so that faces return: 16 orders a day give the first
  // 240 consumers, and from 120 cabinets on all 900 take part.
  const consumers = everyone.slice(0, perDay * 15)
  const doors = cabinets.flatMap((cabinet) => cabinet.companyMachineStatusVOList.map((door) => ({ cabinet, door })))
  const storyAt = storyTeller()

  return Array.from({ length: DAYS }, (_, daysAgo) => {
    const day = dayjs(now).subtract(daysAgo, 'day').startOf('day')
    const idPrefix = day.format('YYYYMMDD') + String(merchantId).padStart(4, '0')
    // A door idle for 3 days has no orders today or on the two days before, but does from three
    // days ago back.
    const selling = doors.filter(({ door }) => door.idleDays <= daysAgo)
    // Between 80 and 120 percent of perDay: 16 gives 13 to 19.
    const usual = Math.round(perDay * (0.8 + random.next() * 0.4))
    // Today and yesterday fill more than a page of a list.
    const count = daysAgo < 2 ? Math.max(usual, 26 - daysAgo * 2) : usual

    return timesOf(count, day.valueOf(), now, random).map((createTime, place): Order => {
      // The first cabinets, which people open first, all have something to show for today.
      const { cabinet, door } = daysAgo === 0 && place < 8 ? inTurn(selling, place) : favour(selling, random)
      const consumer = daysAgo % 5 === 0 && (place === 3 || place === 4) ? REGULAR : favour(consumers, random)
      const units = unitsOf(door, place === 7 ? 5 : random.pick([1, 1, 1, 1, 2, 2, 3]), random)
      // The middle number falls as place rises, so later orders of a day have higher ids: with 26
      // orders, place 0 gets 126 and place 25 gets 101. It also keeps the ids of one merchant's
      // day apart, whatever the random digits.
      const orderId = `${idPrefix}${100 + count - place}${random.between(1000, 9999)}`
      const subOrderId = partId(orderId, 1)
      // The order holds this very object in subOrders, so a later change to purchase is a change
      // to the order.
      const purchase: SubOrder = {
        subOrderId,
        kind: 'PURCHASE',
        createTime,
        items: numbered(subOrderId, units),
        state: 'PAY_SUCCESS',
        payId: `42000${random.between(1000, 9999)}${orderId}`,
        payTime: createTime,
      }
      const order: OrderFacts = {
        orderId,
        createTime,
        createType: createTypeOf(consumer, door, merchant, random),
        ifType: consumer.ifType,
        customerId: consumer.customerId,
        phone: consumer.phone,
        merchantId,
        merchantName,
        machineId: cabinet.machineId,
        machineCode: cabinet.machineCode,
        machineName: cabinet.machineName,
        doorNum: door.doorNum,
        subOrders: [purchase],
        complaints: [],
        remarks: [],
        reminders: [],
        anomalyStatus: 'NONE',
        anomalyRecog: 'SUCCESS',
      }
      // Held at now, so that a story can't date anything in the future: five hours after an order
      // made an hour ago is now.
      const after = (hours: number) => Math.min(now, createTime + hours * HOUR)
      storyAt(daysAgo, place)({ order, purchase, first: inTurn(purchase.items, 0), after, doors: selling, random })
      // Now and then a plain purchase is paid only days later.
      if (place >= 10 && (place + daysAgo) % 5 === 0 && daysAgo > 3 && purchase.payTime && order.subOrders.length === 1)
        purchase.payTime = createTime + (1 + (place % 3)) * 24 * HOUR
      // Has to come last, to see what the story and the late payment changed. That delay is three
      // days at most, and daysAgo > 3 keeps it in the past.
      return summarize(order)
    })
  }).flat()
}

export function seedOrders(world: World, cabinets: Cabinet[], random: Random): Order[] {
  const everyone = consumersOf(900, random)
  return world.organizations
    .filter(isMerchant)
    .flatMap((merchant) => {
      const own = cabinets.filter((cabinet) => cabinet.merchantId === merchant.organizationId)
      // A merchant without cabinets has no door to sell from and is passed over.
      return own.length > 0 ? merchantOrders(merchant, own, everyone, world.createdAt, random) : []
    })
    .sort((a, b) => b.createTime - a.createTime)
}
