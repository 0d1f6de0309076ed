/*
 * Turns a to-do's code and parameters into one sentence for display, with counts going through
 * isNumEmpty and amounts through priceOrDashes.
 */
import { isNumEmpty, priceOrDashes } from './format'
import type { Maybe, Numeric } from './records'

interface Todo {
  todoItemSubCode?: Maybe<string>
  paramsMap?: Maybe<Record<string, Maybe<Numeric>>>
}

/** How a to-do reads, on the home tab and in the list of to-dos. */
export function todoLine({ todoItemSubCode, paramsMap }: Todo) {
  // There is no default case, so a missing or unlisted code gives undefined and callers must cope
  // with having no text. A missing paramsMap passes undefined to the formatter.
  switch (todoItemSubCode) {
    case 'ABNORMAL_ORDER_TODO_SCENE':
      return `当前存在${isNumEmpty(paramsMap?.abnormalOrderNum)}笔异常订单待处理`
    case 'COMPLAINT_ORDER_TODO_SCENE':
      return `当前存在${isNumEmpty(paramsMap?.complaintOrderNum)}笔客诉订单待处理`
    case 'WORK_ORDER_TODO_SCENE':
      return `当前存在${isNumEmpty(paramsMap?.workOrderNum)}个售后工单待处理`
    case 'UNPAID_AMOUNT_TODO_SCENE':
      return `当前已产生待支付费用${priceOrDashes(paramsMap?.unpaidTotalAmount)}元`
    case 'RECHARGE_ACCOUNT_TODO_SCENE':
      return `储值账户剩余余额${priceOrDashes(paramsMap?.balance)}元，已低于预警额度`
  }
}
