import type { OptionGroup } from '@/components/a-popup-search/a-popup-search.vue'

type Key = 'operateList' | 'listStatus' | 'currentSortValue'

const optionsOf = (labels: Record<string, string>) =>
  Object.entries(labels).map(([dictValueStr, dictLabel]) => ({ dictLabel, dictValueStr }))

export const sheetGroups: OptionGroup<Key>[] = [
  {
    key: 'operateList',
    title: '运营状态',
    isCancel: true,
    options: optionsOf({ MERCHANT_DISABLE: '停售', ABLE: '在售', UNDISTRIBUTED: '未投放' }),
  },
  {
    key: 'listStatus',
    title: '备货单状态',
    isCancel: true,
    options: optionsOf({ UNCONFIRMED: '未创建', CONFIRMED: '已创建' }),
  },
  {
    key: 'currentSortValue',
    title: '排序',
    col: 2,
    defaultIndex: 0,
    options: optionsOf({
      stockSort: '当前库存 升序',
      stockPercentageTotal: '库存百分比 升序',
      replenishmentTime: '配货时间 由远及近',
      inventoryTime: '盘点时间 由远及近',
    }),
  },
]

export const firstChoices: Record<Key, string[]> = { operateList: [], listStatus: [], currentSortValue: ['stockSort'] }
