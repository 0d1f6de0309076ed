/*
 * Describes the walks over the shelves and over the expiry and stock warnings. Shelf pages start
 * from an address that `shelvesOf` gives. `goods` and `putAway` are looked up afresh at each tap,
 * so the same helper can stand several times in one list and find what the page shows by then.
 */
import { shelvesOf } from '../../shelves/shelfWalk'
import type { App } from '../../walk'
import type { Screens } from '../screen'

const EXPIRY = '/pages/deadlineWarning/deadlineWarning'
const OUT_OF_STOCK = '/pages/outStockWarning/outStockWarning'
const WARNING = '/pages/deadlineWarning/deadlineWarningDetail?id=1'

/**
 * Matched up to the bracket only, because what stands inside it may change between taps.
 */
const putAway = (app: App) => app.button(/^上架商品\(/)
/**
 * Disabled boxes are left out before counting, so `nth` 1 is the second that can be ticked, not
 * the second on the page.
 */
const goods = (app: App, nth = 0) => app.screen.getByRole('checkbox', { disabled: false }).nth(nth)

export const shelves = {
  '/pages/goodsShelves/goodsShelves': [
    {
      from: shelvesOf(3, 3),
      taps: (app) => ['阈值修改', '取消', app.button(/^¥/).first()],
    },
    {
      name: 'unshelving from two doors, of which one refuses',
      from: shelvesOf(15, 2),
      // A string must be the button's exact name, so the third tap works only while one item is
      // ticked.
      taps: (app) => ['下架商品', goods(app), '下架商品(已选1件)', '同时下架双门'],
    },
  ],
  '/pages/goodsShelves/onlineGoods/onlineGoods': {
    from: shelvesOf(3, 3),
    way: (app) => [putAway(app)],
    // The first goods excludes some that are on sale; the second gets into the cart.
    taps: (app) => [goods(app), putAway(app), '确定', goods(app), goods(app, 1), putAway(app)],
  },
  '/pages/goodsShelves/strategyDetail/strategyDetail': {
    from: shelvesOf(7, 4),
    way: (app) => [
      putAway(app),
      app.screen.getByRole('checkbox', { name: '经典可乐' }),
      putAway(app),
      () => app.dialog.getByLabel('单价').fill('2.5'),
      '上架当前门',
      '完成上架',
      '查看详情',
    ],
  },
  [EXPIRY]: {},
  '/pages/deadlineWarning/deadlineWarningDetail': {
    query: 'id=1',
    // It has expired, so that its days are only shown.
    taps: (app) => [
      app.button(/^提前预警天数/),
      app.dialog.getByRole('button', { name: /^(我知道了|取消)$/ }),
      app.button(/^到期时间/),
      '取消',
      '编辑货柜',
    ],
  },
  '/pages/deadlineWarning/addWarnGoods': { taps: (app) => [goods(app), '确认'] },
  '/pages/deadlineWarning/addMachine/addMachine': {
    from: '/pages/deadlineWarning/addWarnGoods',
    // The arrow turns the calendar to the next month before the 15th is picked. Each 确定 is looked
    // up anew as the last button of that name, so three in a row can answer three different
    // questions.
    way: (app) => [
      goods(app),
      '确认',
      '选择时间',
      app.dialog.locator('.van-calendar__header-subtitle .van-icon-arrow'),
      app.dialog.getByRole('gridcell', { name: '15', exact: true }),
      '确定',
      '确定',
      '确定',
    ],
  },
  '/pages/deadlineWarning/addMachine': { from: WARNING, way: () => ['编辑货柜', '确定'] },
  '/pages/deadlineWarning/unSelectMachine/unSelectMachine': {
    from: WARNING,
    way: () => ['编辑货柜', '确定', '选择货柜'],
  },
  [OUT_OF_STOCK]: {},
  '/pages/outStockWarning/outStockWarnDetail': {
    from: OUT_OF_STOCK,
    way: () => ['详情'],
    taps: (app) => [app.button(/^预警库存/)],
  },
  '/pages/outStockWarning/addWarnGoods': { taps: (app) => [goods(app), '确认'] },
} satisfies Screens
