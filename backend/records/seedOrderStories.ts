// How an order differs from a purchase that was recognised and paid.
import { isGravity } from '../../src/utils/statusTexts'
import { inTurn, type Random } from '../random'
import { UNFRIENDLY_GOODS, UNKNOWN_GOODS } from './goods'
import {
  addAmendment,
  changeComplaints,
  charge,
  closeSubOrders,
  type NewItem,
  numbered,
  partId,
  refund,
  setState,
  settleWith,
} from './orderBook'
import type { Cabinet, Door } from './types/cabinet'
import type { Complaint, Item, Note, OrderFacts, Reminder, SubOrder } from './types/order'

export const HOUR = 3_600_000

/**
 * What a story has to work with. Stories change the order and its purchase in place. Replacing the
 * purchase's items doesn't change first, which still points to the original unit.
 */
interface Scene {
  order: OrderFacts
  purchase: SubOrder
  /** The purchase's first unit. */
  first: Item
  /** A moment so many hours after the purchase, but none to come. */
  after(hours: number): number
  /** The merchant's that were selling on that day. */
  doors: { cabinet: Cabinet; door: Door }[]
  random: Random
}

type Story = (scene: Scene) => void

/**
 * Takes any number of stories and tells them in the order given, on the same scene. The order
 * counts: a complaint must be made before a later story can suspend or handle it.
 */
const both =
  (...stories: Story[]): Story =>
  (scene) => {
    for (const story of stories) story(scene)
  }

const noted = (content: string, time: number): Note => ({ content, time, by: '何静' })

/**
 * Sets the state as of the moment of the purchase.
 */
const stands =
  (state: SubOrder['state']): Story =>
  ({ order, purchase }) =>
    setState(order, purchase, state, order.createTime)

/**
 * Replaces the whole list and numbers it afresh, so a caller has to pass along the units it wants
 * to keep.
 */
function recognise(purchase: SubOrder, items: NewItem[]) {
  purchase.items = numbered(purchase.subOrderId, items)
}

const withoutGoods: Story = ({ purchase }) => recognise(purchase, [])
const recognising = both(withoutGoods, stands('AGREEMENT_SUCCESS'))

/**
 * Empties the purchase, marks that nothing is owed and records which of the two reasons closed it.
 */
const tookNothing = (closeType: 'NO_SHOPPING' | 'NOT_OPEN_DOOR') =>
  both(withoutGoods, stands('NO_PAYMENT_REQUIRED'), ({ purchase }) => Object.assign(purchase, { closeType }))

const closed =
  (closeType: 'CANCEL' | 'UN_PAY_FAIL_CLOSE'): Story =>
  ({ order, purchase, after }) =>
    closeSubOrders(order, [purchase], closeType, noted('无法找到用户,', after(1)))

/**
 * Takes 50 off the first unit only and leaves its price alone: one at 500 is charged 450.
 */
const discounted: Story = ({ first }) =>
  Object.assign(first, { discountAmount: 50, amount: first.price - 50, promotionName: '会员立减' })

/** The cabinet saw two where there was one, and the merchant put that right before the payment. */
const recognisedAnew: Story = ({ purchase, first }) =>
  recognise(purchase, [
    { ...first, isCancelled: true },
    { ...first, isCancelled: true },
    charge(first, 'MERCHANT_RECOG'),
    ...purchase.items.filter(({ skuId }) => skuId !== first.skuId),
  ])

/** One more was recognised than was taken. */
const oneRefunded =
  (state: SubOrder['state']): Story =>
  ({ order, purchase, first, after }) => {
    // The first unit is added a second time and then refunded in full, so the consumer pays in the
    // end for what was taken. The state tells how far that refund got.
    recognise(purchase, [first, ...purchase.items])
    addAmendment(order, [refund(first, first.amount, 1)], state, noted('商品数量错误,', after(2)))
  }

const allRefunded: Story = ({ order, purchase, after }) => {
  // One refund for each unit, all in a single amendment.
  const refunds = purchase.items.map((unit) => refund(unit, unit.amount, 1))
  addAmendment(order, refunds, 'REFUND_SUCCESS', noted('商品过期,', after(2)))
}

/**
 * Gives back 100 with a quantity of 0, so money returns but the goods stay sold.
 */
const moneyRefunded: Story = ({ order, first, after }) =>
  addAmendment(order, [refund(first, 100, 0)], 'REFUND_SUCCESS', noted('包装破损,', after(2)))

const grievances = {
  WRONG_GOODS: '我拿的不是这个商品，请核实一下。',
  OVERCHARGED: '只拿了一件，却多扣了钱，麻烦退给我。',
  NOT_TAKEN: '开门看了看就关上了，什么都没拿。',
  QUALITY: '包装是破的，已经拍了照片。',
}

/**
 * Adds one complaint with its opening messages. The extra facts are spread last, so they can
 * override any field, such as isUnread.
 */
const complaint =
  (source: Complaint['source'], reason: keyof typeof grievances, more: Partial<Complaint> = {}): Story =>
  ({ order, first, after }) => {
    // Each further complaint comes an hour later, at 0.5, 1.5 and 2.5 hours, unless that would lie
    // in the future.
    const applyTime = after(order.complaints.length + 0.5)
    // Nobody can show goods that they say they never took.
    const pictures = reason === 'NOT_TAKEN' ? [] : [`/goods/${first.skuId}.svg`]
    const desc = grievances[reason]
    order.complaints.push({
      orderComplaintId: partId(order.orderId, order.complaints.length + 1),
      status: 'TODO',
      source,
      reason,
      desc,
      applyTime,
      pictures,
      messages: [
        { from: 'CONSUMER', time: applyTime, text: desc, pictures },
        { from: 'PLATFORM', time: applyTime, text: '已通知商家，请耐心等待处理。', pictures: [] },
      ],
      ...more,
    })
  }

/**
 * Suspends all complaints the order has at this point, so it has to follow them; any added
 * afterwards stay open.
 */
const suspended: Story = ({ order, after }) =>
  changeComplaints(order, order.complaints, { status: 'DOING', suspension: noted('等待消费者回电', after(3)) })

const handled =
  (status: 'AUDITING' | 'DONE', result: 'rejected' | 'finished', content: string): Story =>
  ({ order, first, after }) => {
    const note = noted(content, after(1))
    // Put in front, as the newest remark.
    order.remarks.unshift({ ...note, type: result === 'rejected' ? 'REJECT' : 'FINISH' })
    // Applies to the complaints made so far. That lets a story have one rejected and then add two
    // more that are still to do.
    changeComplaints(order, order.complaints, {
      status,
      handling: { ...note, result, pictures: [`/goods/${first.skuId}.svg`] },
    })
  }

const answeredByAmendment: Story = ({ order }) => {
  // The purchase is the first sub-order, so this is the first amendment. A story that makes one
  // has to come before; without it, or without its note, nothing is settled.
  const step = order.subOrders[1]
  if (step?.note) settleWith(order, step, order.complaints, step.note)
}

/**
 * The placeholder goods that stand in the purchase for each kind of anomaly. BY_ABNORMAL has none,
 * so its purchase keeps just its own items.
 */
const unrecognised = {
  NOT_LISTED: [UNKNOWN_GOODS],
  UNFRIENDLY: [UNFRIENDLY_GOODS],
  NOT_LISTED_UNFRIENDLY: [UNFRIENDLY_GOODS, UNKNOWN_GOODS],
  BY_ABNORMAL: [],
}

const openAnomaly = (anomalyStatus: 'TODO' | 'HANDING', anomalyRecog: keyof typeof unrecognised) =>
  both(stands('AGREEMENT_SUCCESS'), ({ order, purchase }) => {
    Object.assign(order, { anomalyStatus, anomalyRecog, assistVideoTime: order.createTime })
    // Placeholders cost nothing and go before the recognised units: NOT_LISTED_UNFRIENDLY puts two
    // at price 0 in front.
    const placeholders = unrecognised[anomalyRecog].map((each) => charge({ ...each, price: 0 }, 'RECOG'))
    recognise(purchase, [...placeholders, ...purchase.items])
  })

const handledAnomaly =
  (anomalyRecog: keyof typeof unrecognised): Story =>
  ({ order, random }) => {
    // Unlike after, this isn't held back to the present, so the order must be more than nine hours
    // old. The list of earlier stories starts on day 4, which is enough.
    const handleTime = order.createTime + random.between(HOUR, 9 * HOUR)
    Object.assign(order, { anomalyStatus: 'DONE', anomalyRecog, handleTime })
  }

const pursued =
  (deductionType: OrderFacts['deductionType'], sentOrderType?: Reminder['sentOrderType']): Story =>
  ({ order, after, random }) => {
    // Up to two days after the purchase and not held back to the present, so it also needs an
    // older order.
    const sendTime = order.createTime + random.between(24 * HOUR, 48 * HOUR)
    order.deductionType = deductionType
    // Reminders need a phone number; without one, only the deduction type is set. They are listed
    // newest first: the later one by a day or two, then the automatic message after four hours.
    if (sentOrderType && order.phone)
      order.reminders = [
        { sendTime, sentOrderType },
        { sendTime: after(4), sentOrderType: 'MSG', isAutomatic: true },
      ]
  }

/**
 * Two amendments, of one unit and then of two, both unpaid, so three more of the first goods are
 * owed.
 */
const supplementsUnpaid: Story = ({ order, first, after }) => {
  addAmendment(order, [charge(first, 'ADD')], 'UN_PAY', noted('商品数量错误,', after(1)))
  addAmendment(order, [charge(first, 'ADD'), charge(first, 'ADD')], 'UN_PAY', noted('未识别商品,', after(2)))
}

/** Two at 5.00, one at 3.00, two at 6.50 and something unknown, all paid: there is much to put right. */
const mixedUp =
  (weighs: boolean): Story =>
  ({ order, purchase, doors }) => {
    // Looks for a door that does or doesn't weigh, as asked, and settles for the first door if the
    // merchant has none.
    const { cabinet, door } = doors.find((each) => isGravity(each.door.gravity) === weighs) ?? inTurn(doors, 0)
    const { machineId, machineCode, machineName } = cabinet
    // The order moves to that door. These fields have to change together, or it would name one
    // cabinet and hold the goods of another.
    Object.assign(order, { machineId, machineCode, machineName, doorNum: door.doorNum })
    // Takes the goods from the chosen door's shelf but sets the price, so that the sums are known
    // beforehand.
    const unit = (place: number, price: number) => {
      const { goods } = inTurn(door.shelf, place)
      return charge({ ...goods, goods, price }, 'RECOG')
    }
    const unknown = charge({ ...UNKNOWN_GOODS, price: 0 }, 'RECOG')
    // The units come to 500 + 500 + 300 + 650 + 650 = 2600, and the unknown one adds nothing.
    recognise(purchase, [unit(0, 500), unit(0, 500), unit(1, 300), unit(2, 650), unit(2, 650), unknown])
  }

/**
 * The ordinary case: the order stays as it was made.
 */
const purchase: Story = () => {}
const noPurchase = tookNothing('NO_SHOPPING')
const unpaidUnderContract = both(stands('UN_PAY'), pursued('AUTO_RECOVERY', 'MSG'))
const refundFailed = oneRefunded('REFUND_FAIL')

/** By place in the list of today, newest first. */
const today: Record<number, Story> = {
  2: stands('PAYING'),
  5: recognising,
  6: complaint('WX_PAY_COMPLAINT', 'OVERCHARGED', { isUnread: true }),
  7: discounted,
  8: openAnomaly('TODO', 'UNFRIENDLY'),
  9: recognisedAnew,
  11: oneRefunded('REFUND_SUCCESS'),
  15: oneRefunded('REFUNDING'),
  17: closed('CANCEL'),
}

/**
 * Told in turn on the days before the last four. So every unpaid order is over three days old, and the home tab's
 * count of those is the length of the unpaid list that it opens, which can't ask for an age.
 */
const earlier: Story[] = [
  unpaidUnderContract,
  both(complaint('WX_APPLETS', 'WRONG_GOODS'), suspended),
  openAnomaly('TODO', 'NOT_LISTED'),
  both(stands('PAY_FAIL'), pursued('MANUAL_PAY_CONTRACT_LAPSES', 'CALL')),
  allRefunded,
  both(complaint('ALI_APPLETS', 'QUALITY'), handled('DONE', 'finished', '已电话沟通，为您补送一件。')),
  openAnomaly('HANDING', 'NOT_LISTED_UNFRIENDLY'),
  both(supplementsUnpaid, pursued('MANUAL_PAY_ADJUST', 'MSG')),
  handledAnomaly('UNFRIENDLY'),
  both(
    complaint('WX_APPLETS', 'NOT_TAKEN'),
    handled('DONE', 'rejected', '视频中可以看到商品被取走。'),
    complaint('WX_APPLETS', 'OVERCHARGED', { isRepeat: true }),
    complaint('WX_PAY_COMPLAINT', 'WRONG_GOODS'),
  ),
  tookNothing('NOT_OPEN_DOOR'),
  both(stands('UN_PAY'), pursued('MANUAL_PAY_OVER_LIMIT')),
  both(complaint('ALI_PLATFORM_TRANSFER_COMPLAINT', 'NOT_TAKEN'), handled('AUDITING', 'rejected', '识别无误。')),
  openAnomaly('TODO', 'BY_ABNORMAL'),
  refundFailed,
  both(stands('PAY_FAIL'), pursued('AUTO_RECOVERY')),
  both(complaint('ALI_PLATFORM_TRANSFER_COMPLAINT', 'OVERCHARGED', { isUnread: true }), suspended),
  handledAnomaly('NOT_LISTED'),
  closed('UN_PAY_FAIL_CLOSE'),
  oneRefunded('REFUND_SUCCESS'),
  both(complaint('WX_APPLETS', 'QUALITY'), moneyRefunded, answeredByAmendment),
]

/** The one order of a consumer whose number docs/demo.md names. */
const ofConsumer = (digits: number, facts: Partial<OrderFacts>, story: Story) =>
  both(
    ({ order }) =>
      Object.assign(order, { customerId: 600_000 + digits, phone: String(13_900_000_000 + digits) }, facts),
    story,
  )

/** One a day, from the fifth day back. */
const rare: Story[] = [
  ofConsumer(50568, { messageRefusal: 50568 }, unpaidUnderContract),
  ofConsumer(50267, { messageRefusal: 50267 }, unpaidUnderContract),
  ofConsumer(41050, { isPastRefundWindow: true }, refundFailed),
  ofConsumer(1, {}, refundFailed),
  ofConsumer(2, { createType: 'AV_ALI_NFC', ifType: 'alipay' }, both(supplementsUnpaid, pursued('MANUAL_PAY_ADJUST'))),
  ofConsumer(3, { isAccountClosed: true }, unpaidUnderContract),
  ofConsumer(4, {}, both(mixedUp(false), complaint('WX_APPLETS', 'WRONG_GOODS'))),
  ofConsumer(5, {}, mixedUp(true)),
]

/** Gives one merchant's orders their stories, by their day and their place in it. */
export function storyTeller() {
  // Counts the earlier stories told so far and lives on between calls. Each merchant needs a
  // teller of its own, or their orders would share one run through the list.
  let told = 0
  return (daysAgo: number, place: number): Story => {
    // Checked before anything else, so places 4, 13 and 22 of any day are visits without a
    // purchase, and an entry for them in today would never be told.
    if (place % 9 === 4) return noPurchase
    if (daysAgo === 0) return today[place] ?? purchase
    // Day 4 takes the first rare story and day 11 the last. On days 1 to 3 the index is negative
    // and finds nothing, so those orders are ordinary, as are the ones after day 11.
    if (place === 2) return rare[daysAgo - 4] ?? purchase
    // Places 1, 10, 19 and so on take the next story. The counter moves only when both conditions
    // hold, so none is skipped, and after all 21 the list starts over.
    return (daysAgo > 3 && place % 9 === 1 && earlier[told++ % earlier.length]) || purchase
  }
}
