/*
 * Describes the goods library screens, including the templates chosen at a cabinet's door. Pages
 * for adding goods are reached step by step from a library's detail, while others open from a
 * query. Libraries shared among organizations are visited as the head office.
 */
import { detailOf, LIST } from '../../libraries/libraryWalk'
import type { App } from '../../walk'
import { HEAD_OFFICE, type Screens, withAllRows } from '../screen'

const SHARED = 120002
/**
 * Both template screens start from the same door, so the detail belongs to the list that was
 * opened.
 */
const AT_A_DOOR = 'machineId=2000001&doorNum=DEFAULT_DOOR&groupId=200001&type=library&from=goodsShelves'

const firstTick = (app: App) => app.screen.getByRole('checkbox').first()
/** A library's date leads to its goods. */
const firstDate = (app: App) => app.button(/\d{4}-\d\d-\d\d/).first()

export const libraries = {
  '/pages/goodsLibrary/goodsLibrary': { taps: () => ['删除'] },
  '/pages/goodsLibrary/addLibrary/addLibrary': {
    from: LIST,
    way: () => ['创建商品库'],
    // Without `exact`, the name would also match any longer one that contains this character.
    taps: (app) => [app.screen.getByRole('radio', { name: '是', exact: true })],
  },
  '/pages/libraryDetail/libraryDetail': [
    {
      query: 'skuGroupId=200001&isEdit=true',
      // The window is made 5000 high for these steps and gets its old height back afterwards, so
      // rows further down are read too.
      taps: (app) => withAllRows(app, ['编辑', '取消', app.button(/^¥/).first(), '请选择标签']),
    },
    {
      name: 'shared by the top organization',
      as: HEAD_OFFICE,
      query: `skuGroupId=${SHARED}&isEdit=true`,
      // No cabinet is bound to it until one is added.
      taps: (app) => [app.tab('关联组织'), app.tab('绑定货柜'), '添加货柜', firstTick(app), '确认', '确定'],
    },
  ],
  '/pages/updateGoods/updateGoods': { query: 'skuGroupId=200001&skuId=1039&skuName=鲜刻水果杯&price=12.8' },
  '/pages/libraryDetail/addGoods/addGoods': {
    from: detailOf(200002),
    way: () => ['添加商品'],
    // The first tap needs a picture that bears a tag. Its popup is closed before a row is ticked,
    // and the last button is named after that single tick.
    taps: (app) =>
      withAllRows(app, [
        app.screen.locator('.goods-picture:has(.qmv-tag) button').first(),
        '关闭',
        firstTick(app),
        '已选择1件',
      ]),
  },
  '/pages/libraryDetail/changeLibrary/changeLibrary': { from: detailOf(200002), way: () => ['添加商品', '切换商品库'] },
  '/pages/libraryDetail/libraryGoodsDetail/libraryGoodsDetail': {
    from: detailOf(200002),
    // The goods of another library are two pages further on: add goods, switch library, then tap a
    // library's date.
    way: (app) => ['添加商品', '切换商品库', firstDate(app)],
  },
  '/pages/libraryDetail/addOrganization/addOrganization': { as: HEAD_OFFICE, query: 'skuGroupId=120001' },
  '/pages/libraryDetail/addMachine/index': { as: HEAD_OFFICE, query: `skuGroupId=${SHARED}` },
  '/pages/templatePage/templatePage': { query: AT_A_DOOR },
  '/pages/templateDetail/templateDetail': {
    from: `/pages/templatePage/templatePage?${AT_A_DOOR}`,
    way: (app) => [firstDate(app)],
  },
} satisfies Screens
