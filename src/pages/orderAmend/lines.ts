// The goods of an amendment and what each edit makes of them. Every edit works the children out afresh from the line
// as it was loaded, so that no earlier edit leaves a trace in the money.
import type { PickedGoods } from '@/api/goods/goodsPicker'
import { type ChildLine, type OrderLine, orderLines, withoutEmptied } from '@/areas/orders/orderLines'
import { round, share, subtract, sumOf } from '@/utils/money'

/** An order item, or a unit that is charged now. */
export interface Child extends Pick<ChildLine, 'skuNum' | 'amount' | 'discountAmount'> {
  /** As the order holds it. A unit that is charged now has the id and the payment of the item which it copies. */
  readonly loaded: ChildLine
  customRefundAmount: number
  /** What the amendment does to it. */
  handleType: 'reduce' | 'increase' | 'customRefund' | null
}

/** One row. Its figures are the sums over its children. */
export interface Line extends Pick<OrderLine, 'price' | 'skuNum' | 'amount' | 'discountAmount'> {
  /** As the order holds it, or as it was picked. */
  readonly loaded: OrderLine & { isAdded: boolean }
  /** Supplemented units come first. */
  children: Child[]
  /** What the children can take of `askedRefund` at this quantity. */
  customRefundAmount: number
  /** The extra refund that was entered, as far as the children could take it then. */
  askedRefund: number
  isEdited: boolean
}

export const MOST_UNITS = 99
export const LOWEST_PRICE = 0.01

export const isSupplement = (child: Child) => child.handleType === 'increase'

const asLoaded = (loaded: ChildLine): Child => ({
  loaded,
  skuNum: loaded.skuNum,
  amount: loaded.amount,
  discountAmount: loaded.discountAmount,
  customRefundAmount: 0,
  handleType: null,
})

function lineWith(loaded: Line['loaded'], children: Child[], askedRefund?: number): Line {
  const sum = (field: 'skuNum' | 'amount' | 'discountAmount' | 'customRefundAmount') =>
    round(sumOf(children, (child) => child[field]))
  return {
    loaded,
    children,
    askedRefund: askedRefund ?? sum('customRefundAmount'),
    isEdited: true,
    price: (children[0] ?? { loaded }).loaded.price,
    skuNum: sum('skuNum'),
    amount: sum('amount'),
    discountAmount: sum('discountAmount'),
    customRefundAmount: sum('customRefundAmount'),
  }
}

const untouched = (loaded: Line['loaded']): Line => ({
  ...lineWith(loaded, loaded.children.map(asLoaded)),
  price: loaded.price,
  isEdited: false,
})

export const linesOfOrder = (goodsList: readonly OrderLine[]) =>
  withoutEmptied(goodsList).map((line) => untouched({ ...line, isAdded: false }))

export const linesOfPicked = (picked: readonly PickedGoods[]) =>
  orderLines(
    picked.map(({ skuId, skuName, price, mainImageUrl }) => ({
      ...{ skuId, skuName },
      price: round(price),
      amount: round(price),
      url: mainImageUrl,
    })),
  ).map((line) => untouched({ ...line, isAdded: true }))

type Pattern = OrderLine['firstItem'] & { orderPayId?: string }

function newUnits(count: number, price: number, { orderItemId, skuName, orderPayId = '' }: Pattern) {
  const loaded = { orderItemId, orderPayId, skuName, price, skuNum: 1, amount: price, discountAmount: 0 }
  return Array.from({ length: count }, (): Child => ({ ...asLoaded(loaded), handleType: 'increase' }))
}

/** Charges more units like the newest one. Where that names no price, it is what one unit came to. */
function withMoreUnits(loaded: OrderLine, count: number) {
  const pattern = loaded.children[0] ?? loaded.firstItem
  const [price = 0] = [pattern, loaded]
    .flatMap((line) => [line.price, share(line.amount, 1, line.skuNum)])
    .filter((each) => each > 0)
  return [...newUnits(count, price, pattern), ...loaded.children.map(asLoaded)]
}

/** Takes units back from the top, where those stand that still cost something. */
function withFewerUnits({ children }: OrderLine, count: number) {
  let remaining = count
  return children.map((loaded): Child => {
    if (remaining === 0) return asLoaded(loaded)
    const skuNum = Math.max(0, loaded.skuNum - remaining)
    remaining -= loaded.skuNum - skuNum
    return {
      ...asLoaded(loaded),
      skuNum,
      amount: share(loaded.amount, skuNum, loaded.skuNum),
      discountAmount: share(loaded.discountAmount, skuNum, loaded.skuNum),
      handleType: 'reduce',
    }
  })
}

function childrenFor(loaded: OrderLine, skuNum: number) {
  const more = skuNum - loaded.skuNum
  return more > 0 ? withMoreUnits(loaded, more) : withFewerUnits(loaded, -more)
}

/** Each child in turn takes as much as it still costs; what none can take is not refunded. */
function withRefundSpread(children: Child[], refund: number) {
  let remaining = refund
  return children.map((child): Child => {
    const taken = round(Math.min(child.amount, remaining))
    if (taken <= 0) return child
    remaining = subtract(remaining, taken)
    return {
      ...child,
      amount: round(subtract(child.amount, taken)),
      customRefundAmount: taken,
      handleType: child.handleType ?? 'customRefund',
    }
  })
}

/** What is too much now is not asked for later either, when there are more units to take it. */
export const withRefund = ({ loaded, skuNum }: Line, refund: number) =>
  lineWith(loaded, withRefundSpread(childrenFor(loaded, skuNum), refund))

/** Without any unit it keeps its price, for when there are some again. */
const addedLine = (loaded: Line['loaded'], skuNum: number, price: number): Line => ({
  ...lineWith(loaded, newUnits(skuNum, price, loaded.firstItem)),
  price,
})

/** For added goods, which are never free. */
export const withPrice = ({ loaded, skuNum }: Line, price: number) =>
  addedLine(loaded, skuNum, Math.max(price, LOWEST_PRICE))

export const withQuantity = ({ loaded, price, askedRefund }: Line, skuNum: number) =>
  loaded.isAdded
    ? addedLine(loaded, skuNum, price)
    : lineWith(loaded, withRefundSpread(childrenFor(loaded, skuNum), askedRefund), askedRefund)

/** What the order charges for the line until now. */
export const amountAtLoad = ({ loaded }: Line) => (loaded.isAdded ? 0 : round(loaded.amount))

export function orderStatistics(lines: readonly Line[]) {
  const currentAmount = sumOf(lines, (line) => line.amount)
  const originalAmount = sumOf(lines, amountAtLoad)
  /** To charge, or below 0 to pay back. */
  const difference = subtract(currentAmount, originalAmount)
  return { currentAmount, originalAmount, difference }
}
