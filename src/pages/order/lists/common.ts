/*
 * Building blocks that the order lists share: filter sections, quick tags, and small conversions
 * and tests of codes. A dictionary may be absent, so the helpers that take options accept
 * undefined: `without` passes it on, and `codesOf` turns it into an empty list, which leaves no
 * state chosen.
 */
import type { OrderRow } from '@/api/orders/order'
import type { Choice, ChoiceItem, FilterTag, TimeItem } from '@/utils/filters'
import { formatDict } from '@/utils/format'
import { isPartnerCompany } from '@/utils/partnerCompany'
import type { Maybe } from '@/utils/records'
import type { FilterKey, OrderDicts } from './listSettings'

export const timeSection: TimeItem = { key: 'time', title: '创建日期', timeTitle: '创建日期筛选' }
export const oneMonthSection: TimeItem = { ...timeSection, timeSubtitle: '销售订单最长可筛选1个月', limitation: 1 }

/** Only an organization above merchants gets to see it. */
export const merchantSection = { key: 'organization', title: '所属商户' } as const

/**
 * Unless given, `col` follows the number of options up to 4: three options give 3, eight give 4.
 * Without options it stays undefined.
 */
export const choiceSection = <Key extends string>(
  title: string,
  key: Key,
  options: Choice[] | undefined,
  col = options && Math.min(options.length, 4),
): ChoiceItem<Key> => ({ title, key, options, col, multiple: true })

/** From labels and their codes. */
export const optionsOf = (codes: Record<string, string>): Choice[] =>
  Object.entries(codes).map(([dictLabel, dictValueStr]) => ({ dictLabel, dictValueStr }))

export const tagsOf = <Key extends FilterKey>(key: Key, codes: Record<string, string | string[]>): FilterTag<Key>[] =>
  Object.entries(codes).map(([text, value]) => ({ type: 'text', text, key, value }))

export const without = (options: Choice[] | undefined, ...codes: string[]) =>
  options?.filter((option) => !codes.includes(option.dictValueStr))

export const codesOf = (options: Choice[] = []) => options.map((option) => option.dictValueStr)

const PARTNER_CREATE_TYPES = ['KELVARA_ALI_APPLETS', 'KELVARA_WX_APPLETS']
/**
 * What "OTHERS" becomes in a request. Repeats are kept: "OTHERS" chosen together with "CARD" sends
 * "CARD" twice.
 */
const OTHER_CREATE_TYPES = ['CARD', 'QILIN_CARD', 'ABC_APP', 'KELVARA_APPLETS', 'COGOLINKS_POS', 'OTHER']

export function createTypeSection({ order_create_status_v2: all }: OrderDicts) {
  return choiceSection(
    '创建类型',
    'checkedOrderCreateStatus',
    isPartnerCompany() ? all : without(all, ...PARTNER_CREATE_TYPES),
    3,
  )
}

/** The back end doesn't know the option "OTHERS". */
export const expandCreateTypes = (codes: string[]) =>
  codes.flatMap((code) => (code === 'OTHERS' ? OTHER_CREATE_TYPES : code))

/**
 * The labels become filter options, and the codes also decide in `formatShowMessage` who can be
 * reminded, so a state added here changes both.
 */
export const unpaidStates = { 未支付: 'UN_PAY', 部分支付: 'PAY_PART', 支付失败: 'PAY_FAIL' }

/** Whether the consumer can be reminded to pay. */
export const formatShowMessage = (order: OrderRow, phoneField: 'phone' | 'mobile') =>
  Object.values(unpaidStates).includes(order.payStatus ?? '') && !!order[phoneField]

/** Of a complaint or an anomaly. */
export const isOpen = (state: Maybe<string>) => !!state && state !== 'NONE' && state !== 'DONE'

/**
 * Only the two final codes are excluded, so an order without a status counts as in progress.
 */
export const isInProgress = ({ status }: OrderRow) => status !== 'ORDER_CLOSE' && status !== 'ORDER_SUCCESS'

export const closeLabel = (order: OrderRow, dicts: OrderDicts) =>
  order.status === 'ORDER_CLOSE' ? formatDict(dicts.r_order_close_page, order.orderCloseType) : ''
