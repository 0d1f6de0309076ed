/*
 * Settings with which the shared order list shows orders that are not fully paid. Tags and
 * sections are exported by themselves, and their types name just the three filter keys they touch.
 * The chosen deduction types pass through `manualFirst` on their way into the request.
 */
import { getUnPayedList } from '@/api/orders/order'
import type { FilterItem, FilterTag } from '@/utils/filters'
import { formatDict } from '@/utils/format'
import { orderTone } from '@/utils/statusTexts'
import {
  choiceSection,
  closeLabel,
  createTypeSection,
  expandCreateTypes,
  isInProgress,
  merchantSection,
  optionsOf,
  tagsOf,
  timeSection,
  unpaidStates,
} from './common'
import { filterOf, type ListSettings, type OrderDicts } from './listSettings'

const AUTOMATIC = 'AUTO_RECOVERY'
const MANUAL = ['MANUAL_PAY_CONTRACT_LAPSES', 'MANUAL_PAY_ADJUST', 'MANUAL_PAY_OVER_LIMIT']

/**
 * The sort is stable, so the automatic code moves to the end and the rest keep their order:
 * AUTO_RECOVERY, MANUAL_PAY_ADJUST becomes MANUAL_PAY_ADJUST, AUTO_RECOVERY. It works on a copy
 * because sorting in place would change the filter that is in force.
 */
export const manualFirst = (codes: string[]) =>
  [...codes].sort((a, b) => Number(a === AUTOMATIC) - Number(b === AUTOMATIC))

type UnpaidKey = 'checkedOrderPayStatus' | 'checkedOrderDeductionStatus' | 'checkedOrderCreateStatus'

export const unpaidTags: FilterTag<UnpaidKey>[] = [
  { type: 'time' },
  ...tagsOf('checkedOrderDeductionStatus', { 自动追缴: AUTOMATIC, 手动支付: MANUAL }),
]

export const unpaidSections = (dicts: OrderDicts): FilterItem<UnpaidKey>[] => [
  { ...timeSection, clearable: true },
  merchantSection,
  choiceSection('未支付状态', 'checkedOrderPayStatus', optionsOf(unpaidStates)),
  choiceSection('扣款方式', 'checkedOrderDeductionStatus', dicts.order_deduction_type, 2),
  createTypeSection(dicts),
]

/**
 * `start` needs no dictionary, hence no `startsFrom`, and the first request waits for none. From
 * the home tab the list opens without a period, but a reset still gives the one of 30 days.
 */
export const unPayedOrder: ListSettings = {
  type: 'unPayedOrder',
  name: '未支付订单',
  detailKey: 'order_sale_detail',
  phoneField: 'mobile',
  tags: unpaidTags,
  sections: unpaidSections,

  // The home tab counts unpaid orders of any date.
  start: ({ orderFrom }) => ({
    initial: filterOf({}, { timeStatus: '30' }),
    filter: orderFrom === 'index' ? filterOf() : undefined,
  }),

  request: ({ common, codes, merchantName }) =>
    getUnPayedList({
      ...common,
      appMerchantName: merchantName,
      payStatusList: codes.checkedOrderPayStatus,
      deductionTypeList: manualFirst(codes.checkedOrderDeductionStatus),
      createTypeList: expandCreateTypes(codes.checkedOrderCreateStatus),
    }),

  // The second label is an empty string unless the order is closed.
  face: (order, dicts) => ({
    labels: [formatDict(dicts.r_order_pay_status2, order.payStatus), closeLabel(order, dicts)],
    tone: orderTone(order.payStatus),
    inProgress: isInProgress(order),
    footTag: formatDict(dicts.order_deduction_type, order.deductionType),
  }),
}
