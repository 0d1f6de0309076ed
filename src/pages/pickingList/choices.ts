/*
 * Holds the choices of the picking list page: its tabs with their sort orders, the status filters,
 * and the questions asked before a batch is generated or revoked. Each button of a question
 * carries the action to send, so the answer needs no further mapping.
 */
import type { PickingListRow, ReplenishmentStatus, SaveOrLock } from '@/api/stock/pickingList'

const sort = (title: string, sortFiled: string, sortType: string) => ({ title, sortFiled, sortType })

export const TABS = [
  {
    name: '待确认',
    status: 'UNCONFIRMED',
    sorts: [
      sort('库存百分比 正序', 'stockPercentageTotal', 'ASC'),
      sort('库存百分比 倒序', 'stockPercentageTotal', 'DESC'),
    ],
  },
  {
    name: '已生成',
    status: 'CONFIRMED',
    sorts: [
      sort('生成时间 倒序', 'confirmTime', 'desc'),
      sort('生成时间 正序', 'confirmTime', 'asc'),
      sort('锁定时间 倒序', 'lockTime', 'desc'),
      sort('锁定时间 正序', 'lockTime', 'asc'),
    ],
  },
] as const

export type Sort = ReturnType<typeof sort>

/** They stay in force when the tab changes. An empty one lets every list pass, as does one never chosen. */
export type StatusFilter = Partial<Record<'stockStatus' | 'operateStatus' | 'saveLock', string>>

/**
 * The empty value is put first, so that the choice of all statuses heads each list.
 */
const statuses = (titles: Record<string, string>) =>
  Object.entries({ '': '全部状态', ...titles }).map(([value, title]) => ({ title, value }))

export const STATUSES = {
  stockStatus: statuses({ NORMAL: '正常', OUT_OF_STOCK: '缺货' }),
  operateStatus: statuses({ MERCHANT_DISABLE: '停售', ABLE: '在售', UNDISTRIBUTED: '未投放' }),
  saveLock: statuses({ SAVE: '待锁定', LOCK: '已锁定' }),
}

/**
 * Both 0 and "0" mean that there is no list yet, and so does null, which converts to 0. An
 * undefined id becomes NaN and would pass as a list.
 */
export const hasList = ({ replenishmentId }: PickingListRow) => Number(replenishmentId) !== 0

export type BatchAction = { saveOrLock: SaveOrLock } | { replenishmentStatus: ReplenishmentStatus }

export interface BatchQuestion {
  title: string
  content: string
  buttons: { text: string; action: BatchAction }[]
}

export const GENERATION: BatchQuestion = {
  title: '生成备货单的二次确认',
  content: '是否要一键生成将选中的备货单?',
  buttons: [
    { text: '生成并锁定', action: { saveOrLock: 'LOCK' } },
    { text: '仅生成不锁定', action: { saveOrLock: 'SAVE' } },
  ],
}

/** Lists can be merely unlocked only if all of them are locked. */
export function revocationOf(rows: readonly Pick<PickingListRow, 'replenishmentSaveLock'>[]): BatchQuestion {
  // With three rows, three locked ones offer both targets, while two or none offer only the way
  // back to unconfirmed. Two also bring the text on mixed lists. The rows must not be empty: zero
  // locked of zero would count as all locked.
  const locked = rows.filter((row) => row.replenishmentSaveLock === 'LOCK').length
  const to = (text: string, replenishmentStatus: ReplenishmentStatus) => ({ text, action: { replenishmentStatus } })
  const isMixed = locked > 0 && locked < rows.length
  return {
    title: '撤销备货单',
    content: isMixed
      ? '同时选择了“待锁定”与“已锁定”的备货单，所选备货单将会被撤销至“待确认”状态。'
      : '是否要撤销选中的备货单？',
    buttons:
      locked === rows.length
        ? [to('撤销至“待锁定”', 'CONFIRMED'), to('撤销至“待确认”', 'UNCONFIRMED')]
        : [to('确认撤销', 'UNCONFIRMED')],
  }
}
