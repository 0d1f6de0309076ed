/*
 * The tests check the words for a step: its status tag, the result of an amendment and its
 * remarks. Each row gives only the fields that matter, and `step` adds the required id.
 */
import { expect, test } from 'vitest'
import type { SubOrder } from '@/api/orders/orderDetail'
import { amendmentResult, remarksOf, statusTag } from './steps'

/**
 * An entry is found by its number, as for `subOrderStatus`, or by its string, as for `payStatus`.
 */
const states = [
  { dictValue: 1, dictValueStr: 'PAY_SUCCESS', dictLabel: '支付成功' },
  { dictValue: 2, dictValueStr: 'CLOSE_PAY', dictLabel: '交易关闭' },
  { dictValue: 3, dictValueStr: 'EXT_PART_REFUND_FAIL', dictLabel: '部分退款失败' },
]
const step = (fields: Partial<SubOrder>): SubOrder => ({ subOrderId: '1', ...fields })
const closed = { subOrderStatus: 2, amount: 0, subOrderCloseTypeEnum: 'CANCEL' }

// An amount of "0.00" counts as nothing due even after a successful payment, while -3 shows the
// status. A close or a partly failed refund is named despite the 0.
test.each([
  [{ subOrderStatus: '1', amount: -3, payStatus: 'PAY_SUCCESS' }, states, '支付成功', 'success'],
  [{ subOrderStatus: 1, amount: '0.00', payStatus: 'PAY_SUCCESS' }, states, '无需支付', 'info'],
  [closed, states, '交易关闭', 'info'],
  [{ subOrderStatus: 1, amount: 0, payStatus: 'EXT_PART_REFUND_FAIL' }, states, '部分退款失败', 'danger'],
  [{ subOrderStatus: 9, amount: 3 }, states, '未知状态', 'info'],
  [{ subOrderStatus: 1, amount: 3 }, undefined, '加载中', 'info'],
])('the status of %j', (fields, known, text, type) => expect(statusTag(step(fields), known)).toEqual({ text, type }))

/**
 * The goods differ and the refund names no source item, so both stay separate entries and only the
 * total nets them: 0.3 - 0.1 = 0.2.
 */
const items = (added: number, refunded: number) => ({
  orderItemParamsList: [
    { skuId: '7', skuNum: 1, amount: added, createType: 'ADD' },
    { skuId: '8', skuNum: 1, amount: refunded, createType: 'REFUND' },
  ],
})

// A total of 0 is worded as a refund, and a close hides the total of -3.
test.each([
  [items(0.3, 0.1), '合计应补扣 ￥0.2'],
  [items(2, 2), '合计应退款 ￥0'],
  [{ ...items(2, 5), ...closed }, '关闭订单'],
])('the result of an amendment %#', (fields, text) => expect(amendmentResult(step(fields), states)).toBe(text))

// The null in the list is skipped. Plain text, a lone object and null all give no remarks.
test.each([
  ['[{"type":"subUpdateOrderReason"},null,{"type":"other"}]', ['修正 甲', '关闭 乙']],
  ['多扣了', []],
  ['{"type":"other"}', []],
  [null, []],
])('the remark %s', (remark, read) => {
  const remarks = remarksOf(step({ remark, adjustUserName: '甲', closeUserName: '乙' }))
  expect(remarks.map(({ kind, by }) => `${kind} ${by}`)).toEqual(read)
})
