/*
 * Settings with which the shared order list shows sales orders. Some payment and refund options
 * hold several codes joined by commas; the filter keeps such a string whole, and only `request`
 * splits it. `start` takes the first case that fits the hand-over: a machine code, the home tab,
 * an alarm, then everything else.
 */
import { getSaleOrderPages } from '@/api/orders/order'
import { formatTimestamp, getDate } from '@/utils/dates'
import type { Period } from '@/utils/filters'
import { formatDict } from '@/utils/format'
import { orderTone } from '@/utils/statusTexts'
import {
  choiceSection,
  closeLabel,
  createTypeSection,
  expandCreateTypes,
  isInProgress,
  isOpen,
  merchantSection,
  oneMonthSection,
  optionsOf,
  tagsOf,
} from './common'
import { filterOf, type ListSettings } from './listSettings'

/**
 * A function, so that each start reads the date anew; a constant would keep the day on which the
 * module was loaded.
 */
const today = (): Period => ({ timeStatus: '1', dates: [getDate(0), getDate(0)] })

const finalStates = { 已完成: 'ORDER_SUCCESS', 已关闭: 'ORDER_CLOSE' }

// One option stands for several codes. The back end spells "CREATEING" so.
const payStates = optionsOf({
  创建中: 'AGREEMENT_TIMEOUT,CREATEING,AGREEMENTING,AGREEMENT_SUCCESS,AGREEMENT_FAIL',
  支付中: 'PAYING',
  未支付: 'UN_PAY',
  部分支付: 'PAY_PART',
  支付失败: 'PAY_FAIL',
  支付成功: 'PAY_SUCCESS',
  交易关闭: 'CLOSE_PAY',
  无需支付: 'NO_PAYMENT_REQUIRED',
})
const refundStates = optionsOf({
  无退款: 'CREATE,NONE,REFUND_CANCEL',
  退款中: 'REFUNDING',
  退款成功: 'REFUND_SUCCESS,REFUND_PART',
  退款失败: 'REFUND_FAIL',
})
/**
 * `['REFUND_SUCCESS,REFUND_PART', 'REFUNDING']` gives three codes in that order; a string without
 * a comma comes through unchanged.
 */
const split = (options: string[]) => options.flatMap((codes) => codes.split(','))

export const saleOrder: ListSettings = {
  type: 'saleOrder',
  name: '销售订单',
  detailKey: 'order_sale_detail',
  phoneField: 'phone',
  hasAllTime: true,
  tags: [{ type: 'time' }, ...tagsOf('subTabTypeList', finalStates)],

  sections: (dicts) => [
    oneMonthSection,
    merchantSection,
    choiceSection('订单终态分类', 'subTabTypeList', optionsOf(finalStates)),
    choiceSection('关闭类型', 'checkedCloseList', dicts.r_order_close_page, 4),
    choiceSection('支付状态', 'checkedOrderPayStatus', payStates),
    choiceSection('退款状态', 'checkedRefundStatus', refundStates),
    createTypeSection(dicts),
  ],

  // `period` falls back to today when the list has not been open before. An earlier period lives
  // on only with a machine code or in the last case; the home tab and an alarm set their own.
  start({ machineCode, orderFrom, alarmTime, checkedCloseList, searchValue }, _, period = today()) {
    if (machineCode) return { initial: filterOf({}, period), searchText: machineCode }
    if (orderFrom === 'index') return { initial: filterOf({ checkedCloseList: ['NO_SHOPPING'] }, today()) }
    const initial = filterOf({}, today())
    if (alarmTime) {
      // The alarm tells of the day before it.
      const day = getDate(-1, formatTimestamp(alarmTime, 'YYYY-MM-DD'))
      // An alarm of 2023-03-01 08:00:00 gives 2023-02-28 as both first and last day. A reset then
      // leads to today.
      return { initial, filter: filterOf({}, { dates: [day, day] }) }
    }
    // Without `checkedCloseList` there is no `filter`, so the list falls back to `initial`, which
    // is today and not the earlier period.
    return { initial, filter: checkedCloseList && filterOf({ checkedCloseList }, period), searchText: searchValue }
  },

  // `orderStatusList` is filtered from `finalStates`, so its codes keep that order, however the
  // user chose them.
  request: ({ common, codes, merchantName = '', queryAll }) =>
    getSaleOrderPages({
      ...common,
      merchantFuzzyName: merchantName,
      queryAll,
      orderPayStatusList: split(codes.checkedOrderPayStatus),
      orderRefundStatusList: split(codes.checkedRefundStatus),
      orderStatusList: Object.values(finalStates).filter((state) => codes.subTabTypeList.includes(state)),
      closeList: codes.checkedCloseList,
      orderCreatTypeList: expandCreateTypes(codes.checkedOrderCreateStatus),
    }),

  face: (order, dicts) => ({
    labels: [formatDict(dicts.r_order_pay_status2, order.payStatus)],
    tone: orderTone(order.payStatus),
    note: closeLabel(order, dicts),
    inProgress: isInProgress(order),
    goodsTag: isOpen(order.complaintStatus) ? { type: 'warning', text: ['客诉'] } : undefined,
    toHandle: isOpen(order.complaintStatus),
  }),
}
