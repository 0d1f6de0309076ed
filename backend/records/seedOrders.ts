import dayjs from 'dayjs'
import { inTurn, type Random } from '../random'
import { isMerchant, type OrganizationNode, type World } from '../world'
import { UNFRIENDLY_GOODS, UNKNOWN_GOODS } from './goods'
import type { Cabinet, Door } from './types/cabinet'
import type { Order, OrderLine } from './types/order'

const HOUR = 3_600_000
const DAYS = 60

/** The company with creation types of its own. */
const PARTNER_COMPANY = 7

type Consumer = Pick<Order, 'customerId' | 'phone' | 'ifType'>

/** Comes to every merchant each fifth day, today too: once to buy, once only to look. */
export const REGULAR = { customerId: 500_000, phone: '13912345678', ifType: 'wxpay' } satisfies Consumer

/** How an order differs from a purchase that was recognised and paid. */
type Story = (order: Order, random: Random) => Partial<Order>

const worth = (lines: OrderLine[]) => lines.reduce((sum, line) => sum + line.price * (line.skuNum - line.refundNum), 0)
const uncharged = (): Partial<Order> => ({ paidAmount: 0, orderPayIds: [] })

const purchase: Story = () => ({})
const recognising: Story = () => ({ ...uncharged(), lines: [], status: 'SETTLEING', payStatus: 'AGREEMENT_SUCCESS' })
const paying: Story = () => ({ paidAmount: 0, status: 'SETTLEING', payStatus: 'PAYING' })

const tookNothing =
  (orderCloseType: 'NO_SHOPPING' | 'NOT_OPEN_DOOR'): Story =>
  () => ({ ...uncharged(), lines: [], status: 'ORDER_CLOSE', payStatus: 'NO_PAYMENT_REQUIRED', orderCloseType })

const closed =
  (orderCloseType: 'CANCEL' | 'UN_PAY_FAIL_CLOSE'): Story =>
  () => ({ paidAmount: 0, status: 'ORDER_CLOSE', payStatus: 'CLOSE_PAY', orderCloseType })

const refund =
  (refundStatus: Order['refundStatus']): Story =>
  (order) => {
    const lines = order.lines.map((line, index) => {
      if (refundStatus === 'REFUND_SUCCESS') return { ...line, refundNum: line.skuNum }
      // One more was recognised than was taken.
      return refundStatus === 'REFUND_PART' && index === 0 ? { ...line, skuNum: line.skuNum + 1, refundNum: 1 } : line
    })
    return { refundStatus, lines, paidAmount: worth(lines) }
  }

const complaintStages = {
  TODO: 'WAIT_HANDLE',
  DOING: 'HANDLING',
  AUDITING: 'PLATFORM_AUDITING',
  DONE: 'FINISH_COMPONENT',
} as const

const complaint =
  (complaintStatus: keyof typeof complaintStages, msgReadStatus: Order['msgReadStatus'] = 'YES'): Story =>
  () => ({ complaintStatus, orderComplaintExtStatus: complaintStages[complaintStatus], msgReadStatus })

const unrecognised = {
  NOT_LISTED: [UNKNOWN_GOODS],
  UNFRIENDLY: [UNFRIENDLY_GOODS],
  NOT_LISTED_UNFRIENDLY: [UNFRIENDLY_GOODS, UNKNOWN_GOODS],
  BY_ABNORMAL: [],
}

const openAnomaly =
  (anomalyStatus: 'TODO' | 'HANDING', anomalyRecog: keyof typeof unrecognised): Story =>
  (order, random) => ({
    ...recognising(order, random),
    anomalyStatus,
    anomalyRecog,
    lines: [
      ...unrecognised[anomalyRecog].map((each) => ({ ...each, price: 0, skuNum: 1, refundNum: 0 })),
      ...order.lines,
    ],
  })

const handledAnomaly =
  (anomalyRecog: keyof typeof unrecognised): Story =>
  (order, random) => ({
    anomalyStatus: 'DONE',
    anomalyRecog,
    handleTime: order.createTime + random.between(HOUR, 9 * HOUR),
  })

const unpaid =
  (payStatus: Order['payStatus'], deductionType: Order['deductionType'], sentOrderType?: 'MSG' | 'CALL'): Story =>
  (order, random) => {
    const sendTime = order.createTime + random.between(24 * HOUR, 48 * HOUR)
    return {
      status: 'SETTLEING',
      payStatus,
      deductionType,
      paidAmount: payStatus === 'PAY_PART' ? Math.floor(order.paidAmount / 2) : 0,
      orderNotifyMessagePageVO: sentOrderType && order.phone ? { sendTime, sentOrderType } : undefined,
    }
  }

const noPurchase = tookNothing('NO_SHOPPING')

/** By place in the list of today, newest first. */
const today: Record<number, Story> = {
  2: paying,
  5: recognising,
  6: complaint('TODO', 'NO'),
  8: openAnomaly('TODO', 'UNFRIENDLY'),
  11: refund('REFUND_PART'),
  15: refund('REFUNDING'),
  17: closed('CANCEL'),
}

/**
 * Told in turn on the days before the last four. So every unpaid order is over three days old, and the home tab's
 * count of those is the length of the unpaid list that it opens, which can't ask for an age.
 */
const earlier: Story[] = [
  unpaid('UN_PAY', 'AUTO_RECOVERY', 'MSG'),
  complaint('DOING'),
  openAnomaly('TODO', 'NOT_LISTED'),
  unpaid('PAY_FAIL', 'MANUAL_PAY_CONTRACT_LAPSES', 'CALL'),
  refund('REFUND_SUCCESS'),
  complaint('DONE'),
  openAnomaly('HANDING', 'NOT_LISTED_UNFRIENDLY'),
  unpaid('PAY_PART', 'MANUAL_PAY_ADJUST', 'MSG'),
  handledAnomaly('UNFRIENDLY'),
  complaint('TODO'),
  tookNothing('NOT_OPEN_DOOR'),
  unpaid('UN_PAY', 'MANUAL_PAY_OVER_LIMIT'),
  complaint('AUDITING'),
  openAnomaly('TODO', 'BY_ABNORMAL'),
  refund('REFUND_FAIL'),
  unpaid('PAY_FAIL', 'AUTO_RECOVERY'),
  complaint('DOING', 'NO'),
  handledAnomaly('NOT_LISTED'),
  closed('UN_PAY_FAIL_CLOSE'),
  refund('REFUND_PART'),
  complaint('DONE'),
]

/** The first ones more often than the last: there are busy doors and faithful consumers. */
const favour = <T>(items: T[], random: Random) => inTurn(items, Math.floor(random.next() ** 1.6 * items.length))

function consumersOf(count: number, random: Random): Consumer[] {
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
  if (ifType === 'qinlincardpay') return random.chance(0.5) ? 'CARD' : 'QILIN_CARD'
  const wechat = ifType === 'wxpay'
  if (merchant.companyId === PARTNER_COMPANY && random.chance(0.3))
    return wechat ? 'KELVARA_WX_APPLETS' : 'KELVARA_ALI_APPLETS'
  if (wechat) return door.faceModeType === 'WECHAT' ? 'WX_FACE' : 'WX_APPLETS'
  if (door.nfc !== 'NONE') return 'AV_ALI_NFC'
  return door.faceModeType === 'ALI' && random.chance(0.6) ? 'ALI_FACE' : 'ALI_APPLETS'
}

function linesOf({ shelf }: Door, kinds: number, random: Random): OrderLine[] {
  const first = random.between(0, shelf.length - 1)
  return Array.from({ length: kinds }, (_, index) => {
    const { goods, price } = inTurn(shelf, first + index)
    return {
      skuId: goods.skuId,
      skuName: goods.skuName,
      goods,
      price,
      skuNum: random.chance(0.15) ? 2 : 1,
      refundNum: 0,
    }
  })
}

/** Newest first, from seven in the morning; in a day too young for that, from midnight. */
function timesOf(count: number, midnight: number, now: number, random: Random): number[] {
  const end = Math.min(now, midnight + 23 * HOUR - 1)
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
  const consumers = everyone.slice(0, perDay * 15)
  const doors = cabinets.flatMap((cabinet) => cabinet.companyMachineStatusVOList.map((door) => ({ cabinet, door })))
  let told = 0

  function storyAt(daysAgo: number, place: number): Story {
    if (place % 9 === 4) return noPurchase
    if (daysAgo === 0) return today[place] ?? purchase
    return daysAgo > 3 && place % 9 === 1 ? inTurn(earlier, told++) : purchase
  }

  return Array.from({ length: DAYS }, (_, daysAgo) => {
    const day = dayjs(now).subtract(daysAgo, 'day').startOf('day')
    const idPrefix = day.format('YYYYMMDD') + String(merchantId).padStart(4, '0')
    const selling = doors.filter(({ door }) => door.idleDays <= daysAgo)
    const usual = Math.round(perDay * (0.8 + random.next() * 0.4))
    // Today and yesterday fill more than a page of a list.
    const count = daysAgo < 2 ? Math.max(usual, 26 - daysAgo * 2) : usual

    return timesOf(count, day.valueOf(), now, random).map((createTime, place): Order => {
      // The first cabinets, which people open first, all have something to show for today.
      const { cabinet, door } = daysAgo === 0 && place < 8 ? inTurn(selling, place) : favour(selling, random)
      const consumer = daysAgo % 5 === 0 && (place === 3 || place === 4) ? REGULAR : favour(consumers, random)
      const lines = linesOf(door, place === 7 ? 5 : random.pick([1, 1, 1, 1, 2, 2, 3]), random)
      const orderId = `${idPrefix}${100 + count - place}${random.between(1000, 9999)}`
      const order: Order = {
        orderId,
        orderPayIds: [`42000${random.between(1000, 9999)}${orderId}`],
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
        lines,
        paidAmount: worth(lines),
        status: 'ORDER_SUCCESS',
        payStatus: 'PAY_SUCCESS',
        refundStatus: 'NONE',
        complaintStatus: 'NONE',
        msgReadStatus: 'YES',
        anomalyStatus: 'NONE',
        anomalyRecog: 'SUCCESS',
      }
      return Object.assign(order, storyAt(daysAgo, place)(order, random))
    })
  }).flat()
}

export function seedOrders(world: World, cabinets: Cabinet[], random: Random): Order[] {
  const everyone = consumersOf(900, random)
  return world.organizations
    .filter(isMerchant)
    .flatMap((merchant) => {
      const own = cabinets.filter((cabinet) => cabinet.merchantId === merchant.organizationId)
      return own.length > 0 ? merchantOrders(merchant, own, everyone, world.createdAt, random) : []
    })
    .sort((a, b) => b.createTime - a.createTime)
}
