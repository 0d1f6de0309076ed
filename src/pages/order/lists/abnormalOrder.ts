/*
 * Settings with which the shared order list shows orders that have an anomaly. `start` turns a
 * hand-over into the first filters, `request` maps the chosen codes to the fields of the query,
 * and `face` turns each returned row into what its card shows. The states chosen at first come
 * from `order_anomaly_status`, which is why `startsFrom` names that dictionary.
 */
import { getExceptionOrderPages, type OrderRow } from '@/api/orders/order'
import type { CardFace } from '@/areas/orders/cardFace'
import { formatDict, isEmpty } from '@/utils/format'
import { orderTone } from '@/utils/statusTexts'
import {
  choiceSection,
  codesOf,
  createTypeSection,
  expandCreateTypes,
  isOpen,
  merchantSection,
  oneMonthSection,
  tagsOf,
  without,
} from './common'
import { filterOf, type ListSettings, type OrderDicts } from './listSettings'

/**
 * Other dictionary entries are not offered as a choice, though a row may still carry one, such as
 * `NOT_LISTED_UNFRIENDLY`.
 */
const ANOMALIES = ['NOT_LISTED', 'UNFRIENDLY', 'BY_ABNORMAL']

/**
 * The combined code is split into two texts; any other code gives the one text that the dictionary
 * has for it.
 */
function anomalyTag({ anomalyStatus, anomalyRecog }: OrderRow, dicts: OrderDicts): CardFace['goodsTag'] {
  if (anomalyStatus === 'DONE' || anomalyRecog === 'SUCCESS') return undefined
  const isBoth = anomalyRecog === 'NOT_LISTED_UNFRIENDLY'
  return {
    type: 'danger',
    text: isBoth ? ['非友好', '未上架'] : [formatDict(dicts.order_recog_page_type, anomalyRecog)],
  }
}

export const abnormalOrder: ListSettings = {
  type: 'abnormalOrder',
  name: '异常订单',
  detailKey: 'order_abnormal_detail',
  phoneField: 'phone',
  startsFrom: 'order_anomaly_status',
  tags: [{ type: 'time' }, ...tagsOf('checkedDealWithStatus', { 待处理: 'TODO', 处理中: 'HANDING', 处理完成: 'DONE' })],

  sections: (dicts) => [
    { ...oneMonthSection, clearable: true },
    merchantSection,
    choiceSection('处理状态', 'checkedDealWithStatus', without(dicts.order_anomaly_status, 'NONE')),
    choiceSection(
      '异常类型',
      'checkedAbnormalStatus',
      dicts.order_recog_page_type?.filter((entry) => ANOMALIES.includes(entry.dictValueStr)),
    ),
    createTypeSection(dicts),
  ],

  start({ orderFrom, checkedDealWithStatus }, dicts) {
    const open = codesOf(without(dicts.order_anomaly_status, 'NONE', 'DONE'))
    return {
      initial: filterOf({ checkedDealWithStatus: orderFrom === 'todo' ? ['TODO'] : open }),
      filter: checkedDealWithStatus && filterOf({ checkedDealWithStatus }),
    }
  },

  request: ({ common, codes, merchantName = '' }) =>
    getExceptionOrderPages({
      ...common,
      merchantFuzzyName: merchantName,
      recogAnomalyList: codes.checkedAbnormalStatus,
      orderAnomalyStatus: codes.checkedDealWithStatus,
      orderCreatTypeList: expandCreateTypes(codes.checkedOrderCreateStatus),
    }),

  face: (order, dicts) => ({
    labels: [formatDict(dicts.order_anomaly_status, order.anomalyStatus)],
    tone: orderTone(order.anomalyStatus),
    hidesCount: true,
    goodsTag: anomalyTag(order, dicts),
    toHandle: isOpen(order.anomalyStatus),
    footText: order.anomalyStatus === 'DONE' ? `处理时间：${isEmpty(order.handleTime)}` : undefined,
  }),
}
