// Every change of an order's goods, money or complaints is booked here, and brings its summary up to date.
import { groupBy } from '../../src/utils/lists'
import type {
  Complaint,
  Item,
  Note,
  Order,
  OrderedGoods,
  OrderFacts,
  OrderLine,
  OrderSummary,
  SubOrder,
} from './types/order'

export type NewItem = Omit<Item, 'orderItemId'>

export const totalOf = <T>(rows: T[], centsOf: (row: T) => number) => rows.reduce((sum, row) => sum + centsOf(row), 0)

export const isRefund = (item: NewItem) => item.createType === 'REFUND'
export const signed = (item: NewItem) => (isRefund(item) ? -item.amount : item.amount)

/** To collect, or below 0 to pay back. */
export const amountOf = ({ items }: SubOrder) => totalOf(items, (item) => (item.isCancelled ? 0 : signed(item)))

export const isOwed = ({ state }: SubOrder) => state === 'UN_PAY' || state === 'PAY_FAIL'
export const isOpen = ({ status }: Complaint) => status === 'TODO' || status === 'DOING'
const isRefundPending = ({ state }: SubOrder) => state === 'REFUNDING' || state === 'REFUND_FAIL'

/** The purchase and its amendments. */
export const stepsOf = (order: OrderFacts) => order.subOrders.filter(({ kind }) => kind !== 'CLOSING_ORDERS')
export const itemsOf = (order: OrderFacts) => stepsOf(order).flatMap(({ items }) => items)

export const charge = ({ skuId, skuName, goods, price }: OrderedGoods, createType: Item['createType']): NewItem => ({
  skuId,
  skuName,
  goods,
  price,
  createType,
  skuNum: 1,
  amount: price,
  discountAmount: 0,
})

/** Takes the unit back, or with `skuNum` 0 only pays money back for it. */
export const refund = (unit: Item, amount: number, skuNum: 0 | 1): NewItem => ({
  ...charge(unit, 'REFUND'),
  skuNum,
  amount,
  discountAmount: skuNum * unit.discountAmount,
  promotionName: unit.promotionName,
  originalOrderItemId: unit.orderItemId,
})

/** The charged units among these items, each with what it still costs and whether it has been taken back. */
export function unitsAmong(items: Item[]) {
  const live = items.filter((item) => !item.isCancelled)
  return live
    .filter((item) => !isRefund(item))
    .map((item) => {
      const refunds = live.filter((each) => each.originalOrderItemId === item.orderItemId)
      const rest = item.amount - totalOf(refunds, ({ amount }) => amount)
      return { item, rest, isTakenBack: refunds.some(({ skuNum }) => skuNum > 0) }
    })
}

function linesOf(order: OrderFacts): OrderLine[] {
  const items = stepsOf(order).flatMap((step) => (isRefundPending(step) ? [] : step.items))
  // A closed order still shows what it was about.
  const shown = items.every((item) => item.isCancelled) ? items.map((item) => ({ ...item, isCancelled: false })) : items
  const units = unitsAmong(shown).filter(({ item, isTakenBack }) => item.goods || !isTakenBack)
  return [...groupBy(units, ({ item }) => `${item.skuId} ${item.price}`).values()].map((group) => {
    const { skuId, skuName, goods, price } = group[0].item
    const refundNum = group.filter((unit) => unit.isTakenBack).length
    return { skuId, skuName, goods, price, skuNum: group.length, refundNum, amount: totalOf(group, ({ rest }) => rest) }
  })
}

function payStatusOf(steps: SubOrder[], paidAmount: number): Order['payStatus'] {
  const owed = steps.find(isOwed)
  if (owed) return paidAmount > 0 ? 'PAY_PART' : owed.state === 'UN_PAY' ? 'UN_PAY' : 'PAY_FAIL'
  if (steps.some(({ payTime }) => payTime)) return 'PAY_SUCCESS'
  const before = ['AGREEMENT_SUCCESS', 'PAYING', 'CLOSE_PAY'] as const
  return before.find((state) => state === steps[0]?.state) ?? 'NO_PAYMENT_REQUIRED'
}

function refundStatusOf(steps: SubOrder[], paidAmount: number): Order['refundStatus'] {
  const has = (state: SubOrder['state']) => steps.some((step) => step.state === state)
  if (has('REFUND_FAIL')) return 'REFUND_FAIL'
  if (has('REFUNDING')) return 'REFUNDING'
  if (!has('REFUND_SUCCESS')) return 'NONE'
  return paidAmount > 0 ? 'REFUND_PART' : 'REFUND_SUCCESS'
}

/** The order stands where the first of these does. */
const COMPLAINT_PRECEDENCE = ['AUDITING', 'TODO', 'DOING', 'DONE'] as const

export function summarize(order: OrderFacts): Order {
  const steps = stepsOf(order)
  const paidAmount = totalOf(steps, (step) => (step.payTime ? amountOf(step) : 0))
  const payStatus = payStatusOf(steps, paidAmount)
  const isClosed = payStatus === 'CLOSE_PAY' || payStatus === 'NO_PAYMENT_REQUIRED'
  const summary: OrderSummary = {
    lines: linesOf(order),
    orderPayIds: steps.flatMap(({ payId }) => payId ?? []),
    paidAmount,
    status: isClosed ? 'ORDER_CLOSE' : payStatus === 'PAY_SUCCESS' ? 'ORDER_SUCCESS' : 'SETTLEING',
    payStatus,
    refundStatus: refundStatusOf(steps, paidAmount),
    orderCloseType: isClosed ? order.subOrders[0].closeType : undefined,
    complaintStatus:
      COMPLAINT_PRECEDENCE.find((status) => order.complaints.some((each) => each.status === status)) ?? 'NONE',
  }
  return Object.assign(order, summary)
}

const digits = (number: number, length: number) => String(number).padStart(length, '0')

/** The id of an order's sub-order or complaint, counted from 1; `orderIdIn` leads back. */
export const partId = (orderId: string, number: number) => orderId + digits(number, 2)
export const orderIdIn = (id: string) => id.slice(0, 19)
export const nextSubOrderId = (order: OrderFacts) => partId(order.orderId, order.subOrders.length + 1)

export const numbered = (subOrderId: string, items: NewItem[]): Item[] =>
  items.map((item, index) => ({ ...item, orderItemId: subOrderId + digits(index + 1, 3) }))

/** Gives a sub-order its state. With that of a success its money has moved. */
export function setState(order: OrderFacts, step: SubOrder, state: SubOrder['state'], time: number) {
  step.state = state
  step.payTime = state === 'PAY_SUCCESS' || state === 'REFUND_SUCCESS' ? time : undefined
  if (state === 'NO_PAYMENT_REQUIRED' || state === 'AGREEMENT_SUCCESS') step.payId = undefined
  else step.payId ??= `4200100${step.subOrderId}`
  summarize(order)
}

export function addAmendment(order: OrderFacts, items: NewItem[], state: SubOrder['state'], note: Note) {
  const subOrderId = nextSubOrderId(order)
  const step: SubOrder = {
    subOrderId,
    kind: 'ADJUST',
    createTime: note.time,
    items: numbered(subOrderId, items),
    state,
    note,
  }
  order.subOrders.push(step)
  order.remarks.unshift({ ...note, type: 'ADJUST' })
  setState(order, step, state, note.time)
  return step
}

/** These items with the refunds worked into the units that they are for. Refunds of other units stay as they are. */
function netted(items: Item[]): NewItem[] {
  const units = unitsAmong(items)
  const isNetted = (each: Item) => units.some(({ item }) => item.orderItemId === each.originalOrderItemId)
  return [
    ...units
      .filter((unit) => !unit.isTakenBack)
      .map(({ item, rest }): NewItem => {
        return { ...item, amount: rest, createType: item.createType === 'RECOG' ? 'MERCHANT_RECOG' : item.createType }
      }),
    ...items.filter((item) => isRefund(item) && !isNetted(item)),
  ]
}

/**
 * A merchant's amendment, whose money moves at once unless the consumer owes some already. What was never collected
 * can't be paid back: it is cancelled, and the amendment charges what is left of it.
 */
export function bookAmendment(order: OrderFacts, items: NewItem[], note: Note) {
  const owes = order.subOrders.some(isOwed)
  const uncollected = order.subOrders.filter((step) => isOwed(step) || step.state === 'AGREEMENT_SUCCESS')
  const former = uncollected.flatMap((step) => step.items).filter((item) => !item.isCancelled)
  const booked = former.length > 0 ? netted([...former, ...numbered(nextSubOrderId(order), items)]) : items
  cancel(uncollected, 'CANCEL')
  const sum = totalOf(booked, signed)
  const state = sum < 0 ? 'REFUND_SUCCESS' : sum === 0 ? 'NO_PAYMENT_REQUIRED' : owes ? 'UN_PAY' : 'PAY_SUCCESS'
  return addAmendment(order, booked, state, note)
}

function cancel(steps: SubOrder[], closeType: SubOrder['closeType']) {
  for (const item of steps.flatMap((step) => step.items)) item.isCancelled = true
  for (const step of steps) Object.assign(step, { state: 'CLOSE_PAY', closeType, payTime: undefined })
}

/** Cancels what they would have charged or paid back. */
export function closeSubOrders(
  order: OrderFacts,
  steps: SubOrder[],
  closeType: 'CANCEL' | 'UN_PAY_FAIL_CLOSE',
  note: Note,
) {
  cancel(steps, closeType)
  const close: SubOrder = {
    subOrderId: nextSubOrderId(order),
    kind: 'CLOSING_ORDERS',
    createTime: note.time,
    items: steps.flatMap((step) => step.items),
    state: 'CLOSE_PAY',
    closeType,
    note,
  }
  order.subOrders.push(close)
  order.remarks.unshift({ ...note, type: 'CLOSE' })
  summarize(order)
  return close
}

export function changeComplaints(order: OrderFacts, complaints: Complaint[], change: Partial<Complaint>) {
  for (const complaint of complaints) Object.assign(complaint, change)
  summarize(order)
}

/** An amendment or a close settles the order's anomaly, and the complaints that it answers. */
export function settleWith(order: OrderFacts, step: SubOrder, complaints: Complaint[], note: Note) {
  const result = step.kind === 'ADJUST' ? 'amended' : 'closed'
  step.orderComplaintId = complaints[0]?.orderComplaintId
  if (order.anomalyStatus === 'TODO' || order.anomalyStatus === 'HANDING')
    Object.assign(order, { anomalyStatus: 'DONE', handleTime: note.time })
  changeComplaints(order, complaints, { status: 'DONE', handling: { ...note, result, pictures: [] } })
}
