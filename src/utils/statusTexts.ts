import { formatDict, toNumber } from './format'
import type { DictEntry, Wire } from './records'

/** What a state means: done or well, waiting for someone, failed, under way, over and of no concern. */
export type Tone = 'success' | 'warning' | 'danger' | 'primary' | 'info'

/** A state as the props of a `qmv-tag` or a `qmv-tag-dot`. */
export interface StateTag {
  text: string
  type: Tone
}

/** Whether a door has enough goods. */
export const stockTag = (status?: string | null): StateTag =>
  status === 'NORMAL' ? { text: '正常', type: 'success' } : { text: '缺货', type: 'danger' }

const onSale = { text: '在售', color: '#07c160', background: '#dcf7e0' }
const locked = { text: '锁定中', color: '#dc143c', background: '#f9e1e0' }
const stopped = { text: '停售', color: '#ac60de', background: '#f2e7f9' }
const away = { color: '#e02e26', background: '#ffe6e4' }

const OPERATE_STATUS: Record<string, typeof onSale> = {
  ABLE: onSale,
  COMPANY_DISABLE: locked,
  ORGANIZATION_DISABLE: locked,
  AFTER_SALE_LOCK: locked,
  MERCHANT_DISABLE: stopped,
  WAREHOUSE: stopped,
  UNDISTRIBUTED: { text: '未投放', ...away },
  FACTORY: { text: '返厂', ...away },
}

/** A door's operating status as the props of a `qmv-tag`; the text of an unknown one is empty. */
export function formatOperateStatus(operaStatus?: string | null) {
  const { text, ...color } = OPERATE_STATUS[operaStatus ?? ''] ?? { text: '', color: '', background: '' }
  return { text, color }
}

const WORK_STATUS: Record<number, string> = { 0: '待受理', 1: '处理中', 2: '待验收', 5: '已驳回', 10: '已终止' }
const WORK_CHECK: Record<number, string> = { 3: '验收通过', 4: '验收未通过' }
const WORK_CLOSED = 9

type WorkOrderCodes = Wire<Record<'statusToMerchant' | 'faultPartsStatus' | 'payStatus', number>>

export const hasPartsDue = (order: WorkOrderCodes) => toNumber(order.faultPartsStatus) === 1

/** In full or in part. */
export const hasCostDue = (order: WorkOrderCodes) => [2, 4].includes(toNumber(order.payStatus))

/** Where a work order stands, and how its acceptance went. */
export function formatterWorkStatus(order: WorkOrderCodes) {
  const state = toNumber(order.statusToMerchant, -1)
  if (state === WORK_CLOSED) return { statusText: '已完结', checkText: '' }
  const parts = [hasPartsDue(order) && '待退件', hasCostDue(order) && '待支付', WORK_STATUS[state]]
  return { statusText: parts.filter(Boolean).join('/'), checkText: WORK_CHECK[state] ?? '' }
}

const GRAVITY_TYPES = ['ANT_FACE_GRAVITY', 'ANT_QR_GRAVITY', 'AIR_GRAVITY', 'AIR_ECOLOGY']
const VISION_TYPES = ['QMV_STANDARD_MACHINE', 'AIR_ECOLOGY']

/** Whether a cabinet of that type sells only goods whose weight is modelled. */
export const isGravity = (type?: string | null) => GRAVITY_TYPES.includes(type ?? '')

export const selectDictLabelByCabinetType = (type?: string | null) =>
  !type || VISION_TYPES.includes(type) ? '视觉柜' : '视重柜'

/** How a goods stands to its expiry, as the props of a `qmv-tag`. */
export function expiryTag(goods: { adventSkuStatus?: string | null; adventSkuDays?: number | string | null }) {
  const days = goods.adventSkuDays ?? '--'
  if (goods.adventSkuStatus === 'EXPIRE') return { type: 'danger', text: `已过期${days}天` } as const
  return { type: goods.adventSkuStatus === 'ADVENT' ? 'warning' : 'primary', text: `保质期余${days}天` } as const
}

const ORDER_TONES: Record<Exclude<Tone, 'info'>, string[]> = {
  success: ['PAY_SUCCESS', 'REFUND_SUCCESS', 'DONE', 'FINISH_COMPONENT'],
  warning: ['UN_PAY', 'PAY_PART', 'TODO', 'WAIT_HANDLE', 'AUDITING', 'PLATFORM_AUDITING'],
  danger: ['PAY_FAIL', 'AGREEMENT_FAIL', 'AGREEMENT_TIMEOUT', 'REFUND_FAIL', 'EXT_PART_REFUND_FAIL'],
  primary: [
    'CREATEING',
    'AGREEMENTING',
    'AGREEMENT_SUCCESS',
    'PAYING',
    'REFUNDING',
    'HANDING',
    'HANDLING',
    'PROCESSING',
  ],
}

/** Of the state of an order's payment, anomaly or complaint. */
export const orderTone = (state?: string | null) =>
  (Object.entries(ORDER_TONES).find(([, states]) => states.includes(state ?? ''))?.[0] ?? 'info') as Tone

/** The platform calls only those consumers for free who opened the door with a tap. */
export const canBeCalled = ({ createType }: { createType?: string | null }) => createType === 'AV_ALI_NFC'

const SALES_TONES: Record<string, Tone> = { UNSALABLE: 'danger', HEAT_SALABLE: 'success', LOW_SALABLE: 'warning' }

/** How well a goods sells, as the props of a `qmv-tag`; `entries` is the dictionary `dynamic_sales_status`. */
export const salesStatusTag = (entries: readonly DictEntry[] | undefined, status: string) => ({
  type: SALES_TONES[status] ?? 'info',
  text: formatDict(entries, status),
})
