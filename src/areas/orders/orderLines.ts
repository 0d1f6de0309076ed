// An order's items as people read them: one line for each goods and discount state, with the refunds taken off.
import type { OrderItem } from '@/api/orders/orderDetail'
import { toNumber } from '@/utils/format'
import { groupBy } from '@/utils/lists'
import { type Amount, round, subtract, sumOf } from '@/utils/money'
import { isPlaceholder } from '@/utils/placeholderGoods'

/** An item that was neither cancelled nor refunded, less the money that was paid back for it. */
export interface ChildLine {
  orderItemId: string
  orderPayId: string
  skuName: string
  price: number
  skuNum: number
  amount: number
  discountAmount: number
}

/** Its figures are the sums over its children. */
export interface OrderLine extends Pick<ChildLine, 'skuName' | 'price' | 'skuNum' | 'amount' | 'discountAmount'> {
  key: string
  skuId: string
  url: string
  promotionName: string
  isPlaceholder: boolean
  /** Newest first, and those that cost nothing any more behind the others. */
  children: ChildLine[]
  /** How many children cost nothing any more, and so can't be taken back. */
  minNum: number
  /** What the cabinet recognised, whatever was refunded or cancelled since. */
  recognisedNum: number
  /** The first item as it was booked: the pattern for a supplement where no child is left. */
  firstItem: Pick<ChildLine, 'orderItemId' | 'skuName' | 'price' | 'skuNum' | 'amount'>
}

/** A live item while the refunds are taken off it. */
interface Held {
  item: OrderItem
  amount: number
  isRefunded: boolean
}

const PLACES = 4
const USED_UP = 0.0001

const count = (item: OrderItem) => Math.trunc(toNumber(item.skuNum))
const units = (item: OrderItem) => count(item) || 1
const priceOf = (item: OrderItem) => (isPlaceholder(item.skuId) ? 0 : toNumber(item.price))
const hasDiscount = (item: OrderItem) => toNumber(item.discountAmount) > 0
const sourceOf = (item: OrderItem) => String(item.originalOrderItemId || '0')
const total = <T>(rows: T[], amountOf: (row: T) => Amount) => round(sumOf(rows, amountOf), PLACES)

/** A cancelled recognition stays, refunded by itself, so that its line still tells what was recognised. */
function liveAndRefunds(items: readonly (OrderItem | null)[]) {
  const live: OrderItem[] = []
  const refunds: OrderItem[] = []
  for (const item of items) {
    if (item?.status === 'CANCLE') {
      if (item.createType !== 'RECOG') continue
      refunds.push({ ...item, originalOrderItemId: item.orderItemId })
      live.push(item)
    } else if (item?.createType === 'REFUND') refunds.push(item)
    else if (item) live.push(item)
  }
  return { live, refunds }
}

function takeMoneyOff(candidates: Held[], refunded: number) {
  let rest = refunded
  for (const held of candidates) {
    if (rest <= USED_UP) return
    const taken = Math.min(Math.max(held.amount, 0), rest)
    held.amount = round(subtract(held.amount, taken), PLACES)
    rest = round(subtract(rest, taken), PLACES)
  }
}

function takeRefundsOff(all: Held[], refunds: OrderItem[]) {
  const known = all.filter(({ item }) => item.orderItemId).reverse()
  const goodsIn = (item: OrderItem) => `${item.subOrderId ?? ''}_${item.skuId}`
  const byId = new Map(known.map((held) => [String(held.item.orderItemId), held]))
  const bySource = groupBy(known, ({ item }) => `${goodsIn(item)}_${sourceOf(item)}`)
  const supplements = groupBy(
    known.filter(({ item }) => item.createType === 'ADD'),
    ({ item }) => goodsIn(item),
  )

  for (const refund of [...groupBy(refunds, (each) => each.subOrderId ?? '').values()].flat()) {
    const source = byId.get(sourceOf(refund))
    const money = toNumber(refund.additionalRefundAmount)
    if (count(refund) > 0) {
      // The whole item goes, whatever the refund's count: stored orders rely on that.
      if (source) source.isRefunded = true
    } else if (money > 0) {
      // What the same amendment charged comes first: its units have no id yet when their refund is sent.
      takeMoneyOff(
        [
          ...(supplements.get(goodsIn(refund)) ?? []),
          ...(bySource.get(`${goodsIn(refund)}_${sourceOf(refund)}`) ?? []),
          ...(source && String(source.item.skuId) === String(refund.skuId) ? [source] : []),
        ],
        money,
      )
    }
  }
}

const childLine = ({ item, amount }: Held, place: number): ChildLine => ({
  orderItemId: String(item.orderItemId || `item_${Date.now()}_${place}`),
  orderPayId: item.orderPayId ?? '',
  skuName: item.skuName ?? '',
  price: priceOf(item),
  skuNum: units(item),
  amount,
  discountAmount: toNumber(item.discountAmount),
})

function orderLine([key, group]: [string, [Held, ...Held[]]]): OrderLine {
  const first = group[0].item
  const about = { skuName: first.skuName ?? '', price: priceOf(first) }
  const children = group
    .filter((held) => !held.isRefunded)
    .map(childLine)
    .reverse()
  const free = children.filter((child) => child.amount <= USED_UP)

  return {
    ...about,
    key,
    skuId: String(first.skuId ?? ''),
    url: first.url ?? '',
    promotionName: first.promotionName ?? '',
    isPlaceholder: isPlaceholder(first.skuId),
    skuNum: sumOf(children, (child) => child.skuNum),
    amount: total(children, (child) => child.amount),
    discountAmount: total(children, (child) => child.discountAmount),
    children: [...children.filter((child) => child.amount > USED_UP), ...free],
    minNum: free.length,
    recognisedNum: sumOf(
      group.filter(({ item }) => item.createType === 'RECOG'),
      ({ item }) => units(item),
    ),
    firstItem: {
      ...about,
      orderItemId: String(first.orderItemId ?? ''),
      skuNum: units(first),
      amount: toNumber(first.amount),
    },
  }
}

/** Goods that were wholly refunded keep a line of quantity 0; placeholder goods don't. */
export function orderLines(items: readonly (OrderItem | null)[]): OrderLine[] {
  const { live, refunds } = liveAndRefunds(items)
  const all = live.map((item): Held => ({ item, amount: round(item.amount, PLACES), isRefunded: false }))
  takeRefundsOff(all, refunds)
  return [...groupBy(all, ({ item }) => `${item.skuId}_${hasDiscount(item)}`)]
    .map(orderLine)
    .filter((line) => !line.isPlaceholder || line.skuNum > 0)
}

/** Leaves out an emptied line where the same goods still have another. */
export function withoutEmptied<T extends Pick<OrderLine, 'skuId' | 'skuNum'>>(lines: readonly T[]): T[] {
  const held = new Set(lines.filter((line) => line.skuNum !== 0).map((line) => line.skuId))
  return lines.filter((line) => line.skuNum !== 0 || !held.has(line.skuId))
}
