import type { TodoItem } from '@/api/home'
import type { StoredValueAccount } from '@/api/login'
import { isNumEmpty, toNumber } from '@/utils/format'

export function todoLine({ todoItemSubCode, paramsMap }: TodoItem) {
  switch (todoItemSubCode) {
    case 'ABNORMAL_ORDER_TODO_SCENE':
      return `当前存在${isNumEmpty(paramsMap?.abnormalOrderNum)}笔异常订单待处理`
    case 'COMPLAINT_ORDER_TODO_SCENE':
      return `当前存在${isNumEmpty(paramsMap?.complaintOrderNum)}笔客诉订单待处理`
    case 'WORK_ORDER_TODO_SCENE':
      return `当前存在${isNumEmpty(paramsMap?.workOrderNum)}个售后工单待处理`
    case 'UNPAID_AMOUNT_TODO_SCENE':
      return `当前已产生待支付费用${isNumEmpty(paramsMap?.unpaidTotalAmount)}元`
    case 'RECHARGE_ACCOUNT_TODO_SCENE':
      return `储值账户剩余余额${isNumEmpty(paramsMap?.balance)}元，已低于预警额度`
  }
}

/** A scene that is newer than the app adds no line. */
export const todoLines = (items: TodoItem[]) => items.flatMap((item) => todoLine(item) ?? [])

export interface StoredValueTip {
  type: 'arrearage' | 'warning'
  /** In yuan, without its sign. */
  balance: number
}

export function storedValueTip(account: StoredValueAccount): StoredValueTip | undefined {
  if (!account.hasAuth) return undefined
  // A balance that isn't known is not a low one.
  const balance = toNumber(account.balance, Infinity)
  if (balance < 0) return { type: 'arrearage', balance: -balance }
  return balance < toNumber(account.warningLimit) ? { type: 'warning', balance } : undefined
}
