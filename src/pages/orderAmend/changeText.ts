// What an amendment does to a line, in words.
import { toFixedTwo } from '@/utils/format'
import { subtract } from '@/utils/money'
import { amountAtLoad, type Line } from './lines'

/** "合计应补扣" or "合计应退款", by the sign of what is to be charged. */
export const directionText = (difference: number) => `合计应${difference > 0 ? '补扣' : '退款'}`

export function resultOf(line: Line) {
  const { loaded, customRefundAmount } = line
  if (!line.isEdited) return loaded.isAdded ? `增补${loaded.skuNum}件，合计应补扣${toFixedTwo(loaded.amount)}元` : ''
  const more = line.skuNum - (loaded.isAdded ? 0 : loaded.skuNum)
  const extra = toFixedTwo(customRefundAmount)
  if (more === 0) return customRefundAmount > 0 ? `额外退款${extra}元，合计应退款${extra}元` : ''

  const count = more > 0 ? `增补 ${more} 件` : `退 ${-more} 件`
  const difference = subtract(line.amount, amountAtLoad(line))
  const sum = `${directionText(difference || more)} ¥${toFixedTwo(Math.abs(difference))}`
  if (customRefundAmount === 0) return `${count} | ${sum}`
  return `${count} | 额外退款 ¥${extra} | ${difference === 0 ? '合计金额不变' : sum}`
}

/** The lines on which a text is shown, each in pieces of which the counts and the amounts stand out. */
export function highlighted(text: string) {
  const parts = text.split(' | ')
  const lines = parts.length === 3 ? [parts.slice(0, 2).join(' | '), ...parts.slice(2)] : [text]
  return lines.map((line) =>
    line
      .replace(/(\d)件/, '$1 件')
      .split(/(¥[\d.]+|\d+(?= 件))/)
      .map((piece, place) => ({ text: piece, standsOut: place % 2 === 1 })),
  )
}
