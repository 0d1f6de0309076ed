// The goods of an amendment and what each edit makes of them. Every edit works the children out afresh from the line
// as it was loaded, so that no earlier edit leaves a trace in the money.
import type { PickedGoods } from '@/api/goods/goodsPicker'
import { round, share, subtract, sumOf } from '@/utils/money'
import { type ChildLine, handleRectificationList, handleSkuDetailSimList, type ParentLine } from '@/utils/orderMerge'

/** An order item, or a unit that is charged now; that has the id and the payment of the item which it copies. */
export type Child = Pick<
  ChildLine,
  | 'orderItemId'
  | 'orderPayId'
  | 'skuName'
  | 'price'
  | 'skuNum'
  | 'originalNum'
  | 'amount'
  | 'originalAmount'
  | 'discountAmount'
  | 'originalDiscountAmount'
  | 'customRefundAmount'
  | 'handleType'
>

/** One row. Its figures are the sums over its children. */
export interface Line
  extends Pick<ParentLine, 'price' | 'skuNum' | 'amount' | 'discountAmount' | 'customRefundAmount'> {
  /** As the order holds it, or as it was picked. */
  readonly loaded: ParentLine
  /** Supplemented units come first. */
  children: Child[]
  /** The extra refund as it was entered. `customRefundAmount` is what the children can take of it. */
  askedRefund: number
  isEdited: boolean
}

export const MOST_UNITS = 99
export const LOWEST_PRICE = 0.01

export const isSupplement = (child: Child) => child.handleType === 'increase'

/** An extra refund of an earlier amendment has been taken off the amounts already; here it would be granted again. */
const childrenAtLoad = ({ children }: ParentLine) =>
  children.map((child): Child => ({ ...child, customRefundAmount: 0 }))

function recalculateParentAmounts(loaded: ParentLine, children: Child[], askedRefund = 0): Line {
  const sum = (field: 'skuNum' | 'amount' | 'discountAmount' | 'customRefundAmount') =>
    round(sumOf(children, (child) => child[field]))
  return {
    loaded,
    children,
    askedRefund,
    isEdited: true,
    price: (children[0] ?? loaded).price,
    skuNum: sum('skuNum'),
    amount: sum('amount'),
    discountAmount: sum('discountAmount'),
    customRefundAmount: sum('customRefundAmount'),
  }
}

const untouched = (loaded: ParentLine): Line => ({
  ...recalculateParentAmounts(loaded, childrenAtLoad(loaded)),
  price: loaded.price,
  isEdited: false,
})

export const linesOfOrder = (goodsList: readonly ParentLine[]) => handleRectificationList(goodsList).map(untouched)

export const linesOfPicked = (picked: readonly PickedGoods[]) =>
  handleSkuDetailSimList(
    picked.map(({ skuId, skuName, skuGroupId, price, mainImageUrl }) => ({
      ...{ skuId, skuName, skuGroupId },
      price: round(price),
      url: mainImageUrl,
      add: true,
    })),
  ).map(untouched)

type Pattern = Pick<Child, 'orderItemId' | 'skuName'> & { orderPayId?: string }

const newUnits = (count: number, price: number, { orderItemId, skuName, orderPayId = '' }: Pattern) =>
  Array.from(
    { length: count },
    (): Child => ({
      ...{ orderItemId, orderPayId, skuName, price },
      ...{ skuNum: 1, amount: price, discountAmount: 0, customRefundAmount: 0 },
      ...{ originalNum: 1, originalAmount: price, originalDiscountAmount: 0 },
      handleType: 'increase',
    }),
  )

/** Charges more units like the newest one. Where that names no price, it is what one unit came to. */
function handleAddOperation(loaded: ParentLine, count: number) {
  const template = loaded.children[0] ?? loaded._cachedItemInfo
  const [price = 0] = [template, loaded]
    .flatMap((line) => [line.price, share(line.originalAmount, 1, line.originalNum)])
    .filter((each) => each > 0)
  return [...newUnits(count, price, template), ...childrenAtLoad(loaded)]
}

/** Takes units back from the top, where those stand that still cost something. */
function handleReduceOperation(loaded: ParentLine, count: number) {
  let remaining = count
  return childrenAtLoad(loaded).map((child): Child => {
    if (remaining === 0) return child
    const skuNum = Math.max(0, child.originalNum - remaining)
    remaining -= child.originalNum - skuNum
    return {
      ...child,
      skuNum,
      amount: share(child.originalAmount, skuNum, child.originalNum),
      discountAmount: share(child.originalDiscountAmount, skuNum, child.originalNum),
      handleType: 'reduce',
    }
  })
}

function childrenFor(loaded: ParentLine, skuNum: number) {
  const more = skuNum - loaded.originalNum
  return more > 0 ? handleAddOperation(loaded, more) : handleReduceOperation(loaded, -more)
}

/** Each child in turn takes as much as it still costs; what none can take is not refunded. */
function distributeCustomRefundAmount(children: Child[], refund: number) {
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

export const customRefundAmountChang = ({ loaded, skuNum }: Pick<Line, 'loaded' | 'skuNum'>, refund: number) =>
  recalculateParentAmounts(loaded, distributeCustomRefundAmount(childrenFor(loaded, skuNum), refund), refund)

const addedLine = (loaded: ParentLine, skuNum: number, price: number) =>
  recalculateParentAmounts(loaded, newUnits(skuNum, price, loaded))

/** For added goods, which are never free. */
export const updateChildrenPrice = ({ loaded, skuNum }: Line, price: number) =>
  addedLine(loaded, skuNum, Math.max(price, LOWEST_PRICE))

export const handleOrderNumChange = ({ loaded, price, askedRefund }: Line, skuNum: number) =>
  loaded.add ? addedLine(loaded, skuNum, price) : customRefundAmountChang({ loaded, skuNum }, askedRefund)

/** What the order charges for the line until now. */
export const amountAtLoad = ({ loaded }: Line) => (loaded.add ? 0 : round(loaded.originalAmount))

export function orderStatistics(lines: readonly Line[]) {
  const currentAmount = sumOf(lines, (line) => line.amount)
  const originalAmount = sumOf(lines, amountAtLoad)
  /** To charge, or below 0 to pay back. */
  const difference = subtract(currentAmount, originalAmount)
  return { currentAmount, originalAmount, difference }
}
