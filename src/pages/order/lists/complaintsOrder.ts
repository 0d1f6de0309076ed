/*
 * Settings with which the shared order list shows orders that have a complaint. Rows are asked for
 * by complaint state; on the card the extended status gives label and tone, while the plain one
 * decides whether there is something to handle.
 */
import { getComplaintOrderPages } from '@/api/orders/order'
import { formatDict } from '@/utils/format'
import { orderTone } from '@/utils/statusTexts'
import { choiceSection, codesOf, isOpen, merchantSection, tagsOf, without } from './common'
import { filterOf, type ListSettings } from './listSettings'

export const complaintsOrder: ListSettings = {
  type: 'complaintsOrder',
  name: '客诉订单',
  detailKey: 'order_complaint_detail',
  phoneField: 'phone',
  startsFrom: 'c_complaint_order_page_status',
  tags: tagsOf('checkedDealWithStatus', { 待处理: 'TODO', 处理中: 'DOING', 审核中: 'AUDITING', 处理完成: 'DONE' }),

  sections: (dicts) => [
    merchantSection,
    choiceSection('处理状态', 'checkedDealWithStatus', dicts.c_complaint_order_page_status),
  ],

  start({ orderFrom }, dicts) {
    // AUDITING is not chosen at first, though a tag offers it.
    const open = codesOf(without(dicts.c_complaint_order_page_status, 'NONE', 'DONE', 'AUDITING'))
    return { initial: filterOf({ checkedDealWithStatus: orderFrom === 'todo' ? ['TODO'] : open }) }
  },

  // This list has no time section, so the period in `common` is blanked. The empty strings must
  // follow the spread, or the period would win.
  request: ({ common, codes, merchantName }) =>
    getComplaintOrderPages({
      ...common,
      createStartTime: '',
      createEndTime: '',
      merchantFuzzyName: merchantName,
      complaintStatusList: codes.checkedDealWithStatus,
    }),

  face: (order, dicts) => ({
    labels: [formatDict(dicts.complaint_ext_status, order.orderComplaintExtStatus)],
    tone: orderTone(order.orderComplaintExtStatus),
    unread: order.msgReadStatus === 'NO',
    toHandle: isOpen(order.complaintStatus),
  }),
}
