/*
 * Describes the walks over picking lists, stock and tally records. A page about one record is
 * opened from its list or named by a query, and a screen that looks different by kind or by
 * company has a row for each case.
 */
import { PICKING } from '../../stock/pickingWalk'
import type { App } from '../../walk'
import { HEAD_OFFICE, type Screens } from '../screen'

const STOCK = '/pages/containerInventory/containerInventory'
const RECORDS = '/pages/tallyRecord/tallyRecord'
/**
 * Every row of this table carries this list.
 */
const sure = ['doorNum']

/**
 * Takes the article's first button, whatever its label; `nth` counts the articles from zero.
 */
const record = (app: App, nth = 0) => app.screen.getByRole('article').nth(nth).getByRole('button').first()
const list = (app: App, nth = 0) => app.button(/货柜编码/).nth(nth)

export const stock = {
  [PICKING]: { taps: (app) => [app.tab('已生成'), '筛选'], sure },
  '/pages/pickingList/listSummary/listSummary': {
    from: PICKING,
    // 全选 comes before 汇总, so that the summary has lists to work on.
    way: (app) => [app.tab('已生成'), app.screen.getByRole('checkbox', { name: '全选' }), '汇总'],
    sure,
  },
  '/pages/stockDetail/stockDetail': [
    { name: 'suggested', from: PICKING, way: (app) => [list(app)], taps: () => ['批量移除'], sure },
    {
      name: 'generated',
      query: 'type=2&replenishmentId=0&machineId=2000006&machineCode=QM2000006&doorNum=DEFAULT_DOOR',
      taps: () => ['保存'],
      sure,
      steering: ['replenishmentType', 'replenishmentStatus', 'saveOrLock'],
    },
  ],
  [STOCK]: [
    { taps: (app) => [app.tab('全部'), app.tab('库存变动记录')], sure, steering: ['sourceType', 'stockStatus'] },
    { name: 'of an organization', as: HEAD_OFFICE, sure },
  ],
  '/pages/containerInventory/inventoryDetail/inventoryDetail': {
    query: 'machineId=2000001&machineCode=QM2000001&machineDoorNumEnum=DEFAULT_DOOR',
    sure,
  },
  [RECORDS]: [
    { taps: (app) => [app.tab('配货')], sure },
    { name: 'counted and refilled in one pass', as: [2, '青禾校园店'], sure },
  ],
  '/pages/tallyRecordDetail/tallyRecordDetail': [
    { name: 'a count', from: RECORDS, way: (app) => [record(app)], sure },
    { name: 'a distribution', from: RECORDS, way: (app) => [app.tab('配货'), record(app)], sure },
  ],
} satisfies Screens
