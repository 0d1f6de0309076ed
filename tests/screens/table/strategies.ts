/*
 * Describes the walks over price strategies, brand reserves and the white list, all but the first
 * as the head office. The detail addresses belong to two seeded strategies, one of brands and one
 * of prices; the pages for adding, copying or editing entries start from whichever of the two has
 * the button for it.
 */
import { barcodeOf, detailOf, seeded } from '../../strategies/strategyWalk'
import { HEAD_OFFICE, type Screens } from '../screen'

const as = HEAD_OFFICE
const [BRANDS, PRICES] = [detailOf(seeded.brands), detailOf(seeded.prices)]
/**
 * Fits a single digit only: 共3件 matches, 共12件 doesn't.
 */
const UNFOLD = /共\d件/

export const strategies = {
  '/pages/strategyDetail/strategyDetail': {
    from: '/pages/gallery/gallery?section=策略',
    way: () => ['策略提示', '查看策略详情'],
  },
  '/pages/operationStrategy/priceStrategy/index': { as, taps: () => ['筛选'] },
  '/pages/operationStrategy/addPriceStrategy/index': [
    { as, from: PRICES, way: () => ['编辑'] },
    {
      name: 'a new one',
      as,
      from: '/pages/operationStrategy/priceStrategy/index',
      way: () => ['新增策略'],
      // Either wording will do, but just one button may match, as Playwright refuses to click when
      // there are several.
      taps: (app) => [app.button(/品牌预留|请输入/)],
    },
  ],
  '/pages/operationStrategy/strategyDetail/priseStrategy': [
    {
      as,
      from: PRICES,
      taps: (app) => [app.button(UNFOLD).first(), app.tab('应用范围')],
      steering: ['policyType', 'scopeType', 'barcode'],
    },
    { name: 'a brand reserve', as, from: BRANDS, taps: (app) => [app.tab('应用范围')], steering: ['scopeType'] },
  ],
  '/pages/operationStrategy/strategyDetail/addManually': {
    as,
    from: BRANDS,
    way: () => ['手动新增条目'],
    taps: (app) => [app.field('请输入').first()],
  },
  '/pages/operationStrategy/strategyDetail/copyStrategy': { as, from: BRANDS, way: () => ['复制已有条目'] },
  '/pages/operationStrategy/strategyDetail/addManuallyPrise': {
    as,
    from: PRICES,
    // Takes the second such button, while the white list further down takes the first.
    way: (app) => [app.button(/^编辑价格/).nth(1)],
    steering: ['policyType', 'status'],
  },
  '/pages/operationStrategy/strategyDetail/searchGoods': {
    as,
    query: `barcode=${barcodeOf('可乐')}`,
    // The barcode comes with the address, so nothing has to be typed before the search.
    way: () => ['搜索'],
  },
  '/pages/whiteList/whiteList': { as, taps: (app) => [app.button(UNFOLD).first()] },
  '/pages/whiteList/addWhiteList/addWhiteList': {
    as,
    from: '/pages/whiteList/whiteList',
    way: (app) => [app.button(/^编辑价格/).first()],
    steering: ['status'],
  },
} satisfies Screens
