/*
 * Checks what a line in the old layout comes to, and which entries or which refusal
 * `oldAdjustmentOf` makes of a list of lines. Lines are built with `oldLineOf` and
 * `oldLineOfPicked`, so their starting values are covered as well.
 */
import { expect, test } from 'vitest'
import type { OldOrderAdjustment } from '@/api/orders/amendment'
import { type OldLine, oldAdjustmentOf, oldLineOf, oldLineOfPicked, totalOf } from './oldLines'

// Its `customRefundAmount` is an earlier amendment's.
const tea = { skuId: '100', skuName: '茶', price: '5', num: '2', amount: '10', customRefundAmount: 2 }
const order = { orderId: '1', orderComplaintIdList: [], amount: 10, goodsList: [tea] }
/**
 * `oldLineOf` starts the refund at 0 whatever `tea` carries. Two item ids are given because just
 * the first, 'A', is sent.
 */
const teaWith = (change: Partial<OldLine>) => ({ ...oldLineOf({ ...tea, orderItemIdList: ['A', 'B'] }), ...change })

// The total is amount + price × extra units − refund, floored at 0: 10 + 5 × 2 − 1 = 19. A balance
// of exactly 0 passes, −1 is refused. The price-6 row reaches 10 − 12 = −2 yet passes, having no
// extra refund.
test.each<[Partial<OldLine>, number, string | [string, number, number]]>([
  [{ customRefundAmount: 3 }, 7, ['REFUND', 0, 3]],
  [{ num: 4, customRefundAmount: 1 }, 19, ['ADD', 2, 1]],
  [{ num: 1, customRefundAmount: 5 }, 0, ['REFUND', 1, 5]],
  [{ num: 0, price: 6 }, 0, ['REFUND', 2, 0]],
  [{ num: 1, customRefundAmount: 6 }, 0, '存在额外退款金额大于原商品总金额！'],
  [{ num: 2 }, 10, '订单未调整，无需提交！'],
])('two teas for 10 with %j come to %d and give %j', (change, total, outcome) => {
  const line = teaWith(change)
  const body = oldAdjustmentOf([line], order, '备注')
  expect(totalOf(line)).toBe(total)
  if (typeof outcome === 'string') return expect(body).toBe(outcome)
  const [orderItemCreateTypeEnum, diffNum, customRefundAmount] = outcome
  expect((body as OldOrderAdjustment).orderItemList).toMatchObject([
    { orderItemCreateTypeEnum, diffNum, customRefundAmount, originalNum: 2, num: line.num, originalOrderItemId: 'A' },
  ])
})

test('a placeholder must be removed, and is then sent first, with its quantity', () => {
  const unknown = { skuId: 10, skuName: '未知商品', num: 2, price: 0, barcode: '--' }
  const withUnknown = { ...order, goodsList: [tea, unknown] }
  const lines = [teaWith({}), oldLineOfPicked({ skuId: 300, skuName: '饼干', price: 2.5, barcode: '69' })]
  expect(oldAdjustmentOf([...lines, oldLineOf(unknown)], withUnknown, '备注')).toMatch(/^请先移除/)
  const common = { customRefundAmount: 0, originalOrderItemId: 0 }
  // The unchanged tea drops out. The placeholder's own difference would be 0, so its full quantity
  // of 2 stands in as `diffNum`. `toEqual` ignores undefined fields such as `discountAmount`.
  expect((oldAdjustmentOf(lines, withUnknown, '备注') as OldOrderAdjustment).orderItemList).toEqual([
    { ...unknown, ...common, barcode: undefined, originalNum: 2, diffNum: 2, orderItemCreateTypeEnum: 'REFUND' },
    { ...lines[1]?.picked, ...common, originalNum: 0, num: 1, diffNum: 1, orderItemCreateTypeEnum: 'ADD' },
  ])
})
