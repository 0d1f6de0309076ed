// What a work order's codes say, and what it offers the merchant.
import type {
  Attachment,
  WorkOrder,
  WorkOrderAccount,
  WorkOrderFile,
  WorkOrderOption,
} from '@/api/workOrders/workOrder'
import { toNumber } from '@/utils/format'
import { round, subtract } from '@/utils/money'
import type { Maybe, Numeric } from '@/utils/records'
import { hasCostDue, hasPartsDue } from '@/utils/statusTexts'

const STATES = { submitted: 0, solved: 2, accepted: 3, rejected: 5, finished: 9, ended: 10 }

/**
 * The fallback of -1 matches no state; with 0, an order without a status would count as submitted
 * and could be cancelled.
 */
export const isIn = (order: WorkOrder, state: keyof typeof STATES) =>
  toNumber(order.statusToMerchant, -1) === STATES[state]

/**
 * An order without a settlement type counts as settled in the app; 1 alone rules it out, as a
 * number or as text.
 */
export const isSettledInApp = (order: WorkOrder) => toNumber(order.settlementType) !== 1

/**
 * The flags are independent, so one order can offer several: a solved one with cost and parts due
 * offers pay, return and check. Paying also requires settlement in the app.
 */
export const actionsOf = (order: WorkOrder) => ({
  pay: hasCostDue(order) && isSettledInApp(order),
  return: hasPartsDue(order),
  check: isIn(order, 'solved'),
  resubmit: isIn(order, 'rejected'),
  cancel: isIn(order, 'submitted'),
})

export type Action = keyof ReturnType<typeof actionsOf>

/** When it was finished, rejected or ended. */
export function endOf(order: WorkOrder) {
  // Rejected and ended orders share suspendTime, so the label alone tells them apart. An order in
  // another state has no end, and gives undefined.
  if (isIn(order, 'finished')) return { label: '完单时间', value: order.completeTime }
  if (isIn(order, 'rejected')) return { label: '驳回时间', value: order.suspendTime }
  return isIn(order, 'ended') ? { label: '撤销时间', value: order.suspendTime } : undefined
}

/**
 * Compared as text, so 16 finds '16'. A missing value becomes "undefined" or "null", and finds no
 * numeric option.
 */
export const optionOf = <Option extends { value: Numeric }>(options: Maybe<readonly Option[]>, value: Maybe<Numeric>) =>
  options?.find((option) => String(option.value) === String(value))

/** The top of the path, and its end where that lies right below the top. */
export function faultLabel(tree: Maybe<WorkOrderOption[]>, path: Maybe<Numeric[]>) {
  const top = optionOf(tree, path?.[0])
  // The top is cut off first, so a path of one step has no end. Steps between are skipped: 16,
  // 999, 161 still finds 161 below 16, but 16, 161, 1611 gives the top alone, as 1611 isn't its
  // direct child.
  const last = optionOf(top?.children, path?.slice(1).at(-1))
  return [top?.label, last?.label].filter(Boolean).join('/')
}

/**
 * Rounded after subtracting, so that 100.10 less 70.2 is exactly 29.9 and a balance of 29.90
 * covers it.
 */
export const amountDue = ({ cost, payedCost }: WorkOrder) => round(subtract(cost, payedCost))

export const covers = (account: WorkOrderAccount, amount: number) => toNumber(account.balance) >= amount

export const isPicture = ({ fileType }: { fileType?: Maybe<string> }) => !!fileType?.includes('image')

export function attachmentsOf(files: Maybe<WorkOrderFile[]>) {
  // A file without an address is dropped. One without a type is kept with '', and so lands among
  // the videos.
  const all = (files ?? []).flatMap(({ imageUrl: url, fileType, fileSize: size }): Attachment[] =>
    url ? [{ url, fileType: fileType ?? '', size }] : [],
  )
  return { pictures: all.filter(isPicture), videos: all.filter((file) => !isPicture(file)) }
}

/**
 * The value 0 is a real choice here, so test for a missing courier, not for a falsy one.
 */
export const couriers = [
  { value: 1, label: '顺丰' },
  { value: 2, label: '京东' },
  { value: 3, label: '申通' },
  { value: 4, label: '圆通' },
  { value: 5, label: '中通' },
  { value: 6, label: '韵达' },
  { value: 7, label: 'EMS' },
  { value: 8, label: '跨越' },
  { value: 9, label: '百世' },
  { value: 10, label: '自提' },
  { value: 0, label: '未知' },
]

/**
 * Here too 0 is an answer, the lowest rating, and not the lack of one.
 */
export const ratings = [
  { value: 4, label: '非常满意', icon: 'very_good' },
  { value: 3, label: '满意', icon: 'good' },
  { value: 2, label: '一般', icon: 'general' },
  { value: 1, label: '不满', icon: 'bad' },
  { value: 0, label: '非常不满', icon: 'very_bad' },
]
