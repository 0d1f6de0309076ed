// An order's items as people read them: one line for each goods and discount state, with the refunds taken off.
import { toFixedTwo, toNumber } from '../format'
import { groupBy } from '../lists'
import { type Amount, add, round, subtract, sumOf } from '../money'
import { isPlaceholder, type OrderItem } from './orderItem'

/** Each `original…` is the value at load, from which an amendment counts its differences. */
interface Line {
  orderItemId: string
  skuId: string
  skuName: string
  url: string
  skuGroupId: number | string
  price: number
  originalPrice: number
  skuNum: number
  originalNum: number
  amount: number
  originalAmount: number
  discountAmount: number
  originalDiscountAmount: number
  customRefundAmount: number
  originalCustomRefundAmount: number
  promotionName: string
  categoryName: string
  add: boolean
  /** Placeholder goods. */
  isSpecialSku: boolean
  /** What an amendment does to the line, in words. */
  result: string
}

export interface ChildLine extends Line {
  isChildren: true
  orderPayId: string
  /** An amendment's mark. */
  handleType: 'reduce' | 'increase' | 'customRefund' | null
  isSupplement: boolean
}

export interface ParentLine extends Line {
  isChildren: false
  /** Newest first, and those that cost nothing any more behind the others. */
  children: ChildLine[]
  /** How many children cost nothing any more, and so can't be taken back. */
  minNum: number
  hasDiscount: boolean
  additionalRefundAmount: number
  originalAdditionalRefundAmount: number
  /** What the cabinet recognised, whatever was refunded or cancelled since. */
  haveRecog: boolean
  recogSkuNum: number
  recogAmount: number
  recogDiscountAmount: number
  /** The pattern for a supplement where no child is left. */
  _cachedItemInfo: Pick<Line, 'orderItemId' | 'skuId' | 'skuName' | 'url' | 'price' | 'originalAmount' | 'originalNum'>
}

/** A live item while the refunds are taken off it. */
interface Held {
  item: OrderItem
  amount: number
  moneyRefunded: number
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
  const booked = all.filter(({ item }) => item.orderItemId && !item.add).reverse()
  const goodsIn = (item: OrderItem) => `${item.subOrderId ?? ''}_${item.skuId}`
  const byId = new Map(booked.map((held) => [String(held.item.orderItemId), held]))
  const bySource = groupBy(booked, ({ item }) => `${goodsIn(item)}_${sourceOf(item)}`)
  const supplements = groupBy(
    booked.filter(({ item }) => item.createType === 'ADD'),
    ({ item }) => goodsIn(item),
  )

  for (const refund of [...groupBy(refunds, (each) => each.subOrderId ?? '').values()].flat()) {
    const source = byId.get(sourceOf(refund))
    const money = toNumber(refund.additionalRefundAmount)
    if (count(refund) > 0) {
      // The whole item goes, whatever the refund's count: stored orders rely on that.
      if (source) source.isRefunded = true
    } else if (money > 0) {
      if (source) source.moneyRefunded = add(source.moneyRefunded, money)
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

const described = (item: OrderItem) => ({
  skuId: String(item.skuId ?? ''),
  skuName: item.skuName ?? '',
  url: item.url ?? '',
  skuGroupId: item.skuGroupId ?? '',
  price: priceOf(item),
  originalPrice: priceOf(item),
  promotionName: item.promotionName ?? '',
  categoryName: item.categoryName ?? '',
  add: item.add === true,
  isSpecialSku: isPlaceholder(item.skuId),
})

const figures = (skuNum: number, amount: number, discountAmount: number, customRefundAmount: number) => ({
  skuNum,
  originalNum: skuNum,
  amount,
  originalAmount: amount,
  discountAmount,
  originalDiscountAmount: discountAmount,
  customRefundAmount,
  originalCustomRefundAmount: customRefundAmount,
})

const childLine = ({ item, amount }: Held, place: number): ChildLine => ({
  ...described(item),
  ...figures(units(item), amount, toNumber(item.discountAmount), toNumber(item.customRefundAmount)),
  orderItemId: String(item.orderItemId || `item_${Date.now()}_${place}`),
  orderPayId: item.orderPayId ?? '',
  isChildren: true,
  handleType: null,
  isSupplement: false,
  result: item.add ? `应补扣${toFixedTwo(amount)}元` : '',
})

function parentLine(group: [Held, ...Held[]]): ParentLine {
  const first = group[0].item
  const about = described(first)
  const kept = group.filter((held) => !held.isRefunded)
  const children = kept.map(childLine).reverse()
  const free = children.filter((child) => child.amount <= USED_UP)
  const recognised = group.map((held) => held.item).filter((item) => item.createType === 'RECOG')
  const sum = (field: 'skuNum' | 'amount' | 'discountAmount' | 'customRefundAmount') =>
    total(children, (child) => child[field])
  const sums = figures(sum('skuNum'), sum('amount'), sum('discountAmount'), sum('customRefundAmount'))
  const moneyRefunded = total(kept, (held) => held.moneyRefunded)

  return {
    ...about,
    ...sums,
    orderItemId: `parent_${about.skuId}_${first.orderItemId || 'default'}_${hasDiscount(first) ? '' : '_no'}_discount`,
    isChildren: false,
    children: [...children.filter((child) => child.amount > USED_UP), ...free],
    minNum: free.length,
    hasDiscount: hasDiscount(first),
    additionalRefundAmount: moneyRefunded,
    originalAdditionalRefundAmount: moneyRefunded,
    result: about.add ? `增补${sums.skuNum}件，合计应补扣${toFixedTwo(sums.amount)}元` : '',
    haveRecog: recognised.length > 0,
    recogSkuNum: total(recognised, units),
    recogAmount: total(recognised, (item) => item.amount),
    recogDiscountAmount: total(recognised, (item) => item.discountAmount),
    _cachedItemInfo: {
      orderItemId: String(first.orderItemId ?? ''),
      skuId: about.skuId,
      skuName: about.skuName,
      url: about.url,
      price: about.price,
      originalAmount: toNumber(first.amount),
      originalNum: units(first),
    },
  }
}

/** Goods that were wholly refunded keep a line of quantity 0; placeholder goods don't. */
export function handleSkuDetailSimList(items: readonly (OrderItem | null)[]): ParentLine[] {
  const { live, refunds } = liveAndRefunds(items)
  const all = live.map(
    (item): Held => ({
      item,
      amount: round(item.add ? item.price : item.amount, PLACES),
      moneyRefunded: 0,
      isRefunded: false,
    }),
  )
  takeRefundsOff(all, refunds)
  return [...groupBy(all, ({ item }) => `${item.skuId}_${hasDiscount(item)}`).values()]
    .map(parentLine)
    .filter((line) => !line.isSpecialSku || line.skuNum > 0)
}

/** Leaves out an emptied line where the same goods still have another. */
export function handleRectificationList<T extends Pick<ParentLine, 'skuId' | 'skuNum'>>(lines: readonly T[]): T[] {
  const held = new Set(lines.filter((line) => line.skuNum !== 0).map((line) => line.skuId))
  return lines.filter((line) => line.skuNum !== 0 || !held.has(line.skuId))
}
