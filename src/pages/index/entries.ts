/*
 * Holds the two tables of home tab entries and the filter that picks those an organization is
 * offered. Nothing here keeps state: an entry's `open` navigates only when it is called, and its
 * badge merely names a count in `Badges`, whose numbers `useFigures` loads. The filter keeps the
 * order of the tables, so that order is also the order of what is offered.
 */
import { openPage } from '@/stack'
import type { PermissionKey } from '@/utils/permissionTable'

/**
 * The rights come in as a function, so the filter needs no user store and a test can pass `() =>
 * true`.
 */
interface Standing {
  holds(key: PermissionKey): boolean
  isMerchant: boolean
  isTopLevel: boolean
}

/**
 * A missing or undefined count means that no number is known, which differs from a count of 0.
 */
export type Badges = Partial<Record<'stockoutNum' | 'auditNum' | 'workOrderNum', number>>

export interface Entry {
  text: string
  icon: string
  right: PermissionKey
  /** Without it, every organization has the entry. */
  isFor?: (standing: Standing) => boolean
  open(): unknown
  /**
   * `count` is the key to look up in `Badges`, not the number, so the tables stay constant while
   * the counts change.
   */
  badge?: { count: keyof Badges; max?: number }
  /** Its name in the analytics, where that isn't its text; null reports nothing. */
  label?: string | null
}

const merchants = ({ isMerchant }: Standing) => isMerchant
const topLevel = ({ isTopLevel }: Standing) => isTopLevel

/**
 * The right is needed in each case, and `isFor` can only narrow it further. An entry without
 * `isFor` yields undefined, which `??` turns into true; with `||` a plain false would pass as
 * well.
 */
export const entriesFor = (standing: Standing, entries: Entry[]) =>
  entries.filter(({ right, isFor }) => standing.holds(right) && (isFor?.(standing) ?? true))

/** `isStock` is the merchant's way of refilling: "1" by distribution, "2" by tally. */
export const quickOperations = (isStock: string): Entry[] => [
  {
    text: isStock === '1' ? '扫码配货' : '扫码理货',
    icon: 'scan',
    right: 'scan_code_replenish',
    isFor: merchants,
    // `isStock` is captured when the list is built, so a list made before the tally mode is known
    // keeps sending the old value until it is built again. Here `type` 1, against 2 in the next
    // entry, is what tells the two scans apart on their shared page.
    open: () => openPage('/pages/barcode/barcode', { from: 'replenish', type: 1, isStock }),
    label: '扫码配货',
  },
  {
    text: '扫码盘点',
    icon: 'review',
    right: 'scan_code_inventory',
    isFor: merchants,
    open: () => openPage('/pages/barcode/barcode', { from: 'replenish', type: 2, isStock }),
    label: '扫码盘存',
  },
  { text: '备货单', icon: 'list', right: 'picking_list', open: () => openPage('/pages/pickingList/pickingList') },
  {
    text: '理货记录',
    icon: 'tallying',
    right: 'tallying_record',
    open: () => openPage('/pages/tallyRecord/tallyRecord'),
  },
]

export const operationsCentre: Entry[] = [
  { text: '商品库', icon: 'library', right: 'goods_library', open: () => openPage('/pages/goodsLibrary/goodsLibrary') },
  {
    text: '商品模板',
    icon: 'template',
    right: 'goods_template',
    isFor: merchants,
    open: () => openPage('/pages/goodsTemplate/goodsTemplate', { from: 'index' }),
  },
  {
    text: '库存管理',
    icon: 'inventory',
    right: 'index_stock',
    open: () => openPage('/pages/containerInventory/containerInventory'),
    badge: { count: 'stockoutNum', max: 999 },
  },
  {
    text: '断品预警',
    icon: 'outstock',
    right: 'index_hot_list',
    isFor: merchants,
    open: () => openPage('/pages/outStockWarning/outStockWarning'),
  },
  {
    text: '商品建模',
    icon: 'modeling',
    right: 'index_modeling',
    open: () => openPage('/pages/modeling/modeling'),
    badge: { count: 'auditNum' },
  },
  {
    text: '货柜激活',
    icon: 'active',
    right: 'index_machine_active',
    // Opens the same page as the scans above, but `from` differs and neither `type` nor `isStock`
    // goes along.
    open: () => openPage('/pages/barcode/barcode', { from: 'active' }),
  },
  { text: '财务管理', icon: 'cash', right: 'cash_manage', open: () => openPage('/pages/cashPage/cashPage') },
  {
    text: '售后工单',
    icon: 'work',
    right: 'index_work_order',
    // Only an organization that is neither a merchant nor at the top goes without this entry.
    isFor: (standing) => merchants(standing) || topLevel(standing),
    open: () => openPage('/pages/workOrder/workOrder'),
    badge: { count: 'workOrderNum', max: 99 },
  },
  {
    text: '临期预警',
    icon: 'remind',
    right: 'index_deadline_sku_list',
    open: () => openPage('/pages/deadlineWarning/deadlineWarning'),
  },
  {
    text: '货柜检测',
    icon: 'detection',
    right: 'machine_detail_check',
    open: () => openPage('/pages/detection/code'),
    label: null,
  },
  {
    text: '物料改造',
    icon: 'renovation',
    right: 'material_renovation',
    isFor: merchants,
    open: () => openPage('/pages/materialRenovation/materialRenovation'),
  },
  {
    text: '运营策略',
    icon: 'operationStrategy',
    right: 'sku_strategy',
    isFor: topLevel,
    open: () => openPage('/pages/operationStrategy/priceStrategy/index'),
  },
  {
    text: '价格白名单',
    icon: 'whitelist',
    right: 'index_white_list',
    isFor: topLevel,
    open: () => openPage('/pages/whiteList/whiteList'),
  },
]
