/*
 * Turns an order's figures into labelled texts for the bill. `amountRows` works them out from the
 * order's lines, while `oldAmountRows` shows the sums as they were sent; both build their rows
 * with `row`. The two functions at the end compare the old and new count of goods in an amended
 * order.
 */
import type { OldOrderGoods, SaleDetailSkuInfo } from '@/api/orders/orderDetail'
import { toFixedTwo, toNumber } from '@/utils/format'
import { type Amount, multiply, subtract, sumOf } from '@/utils/money'
import type { OrderLine } from './orderLines'

export interface AmountRow {
  label: string
  /** With its sign and "¥". */
  text: string
  isHighlighted: boolean
}

/**
 * The highlight hangs on the exact label, so a renamed label has to be changed here as well.
 */
const row = (label: string, amount: Amount, sign = ''): AmountRow => ({
  label,
  text: `${sign}¥${toFixedTwo(amount)}`,
  isHighlighted: label === '应收金额' || label === '实收金额',
})

type Line = Pick<OrderLine, 'price' | 'skuNum' | 'discountAmount' | 'amount'>

export const totalAmountOf = (line: Line) => multiply(line.price, line.skuNum)

/** What is due comes from the three rows as they are shown, so that the bill adds up on the screen. */
export function amountRows(lines: Line[], paidAmount: Amount) {
  // Sums first and rounds once, so fractions of a cent on single lines aren't lost one by one.
  const shownSum = (amountOf: (line: Line) => number) => toFixedTwo(sumOf(lines, amountOf))
  const total = shownSum(totalAmountOf)
  const discount = shownSum((line) => line.discountAmount)
  // What a line's price less its discount exceeds its amount by was refunded. The floor of 0 is
  // set for each line, so that one charged above its price can't hide the refund of another.
  const refund = shownSum((line) => Math.max(0, subtract(totalAmountOf(line), line.discountAmount, line.amount)))
  return [
    row('商品总价', total),
    row('优惠金额', discount, '-'),
    row('额外退款', refund, '-'),
    row('应收金额', Math.max(0, subtract(total, discount, refund))),
    row('实收金额', paidAmount),
  ]
}

export function oldAmountRows(sent: OldOrderGoods) {
  // Gives a list of one row or none, to be spread into the bill; zero, negative and missing
  // amounts leave no row.
  const ifAny = (label: string, amount: Amount, sign?: string) =>
    toNumber(amount) > 0 ? [row(label, amount, sign)] : []
  return [
    sent.adjustStatus === 'NONE' ? row('原订单金额', sent.oldAmount) : row('订单金额', sent.totalAmount),
    ...ifAny('优惠金额', sent.discountAmount, '-'),
    ...ifAny('补扣金额', sent.totalAdditionalAmount),
    row('应收金额', sent.amount),
    row('实收金额', sent.paidAmount),
    ...ifAny('退款金额', sent.refundAmount),
  ]
}

type Counts = Pick<SaleDetailSkuInfo, 'num' | 'oldNum' | 'isAdjust'>

/** The count to strike through, where an amendment has touched the goods. */
export function formerCountOf({ num, oldNum, isAdjust }: Counts) {
  const former = toNumber(oldNum)
  // With equal counts only isAdjust tells of an amendment. Goods that went from 0 to 2 are new and
  // have nothing to strike.
  return (former === toNumber(num) ? isAdjust : former > 0) ? former : undefined
}

export function changeMark({ num, oldNum }: Counts) {
  // Without an old count the new one stands in for it, so the change is 0 and there is no mark.
  const change = toNumber(num) - toNumber(oldNum, toNumber(num))
  return change === 0 ? '' : change > 0 ? `补扣: ${change}` : `退款: ${-change}`
}
