import type { TodoItem } from '@/api/home/home'
import type { StoredValueAccount } from '@/api/session/login'
import { toNumber } from '@/utils/format'
import { todoLine } from '@/utils/todoLine'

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
