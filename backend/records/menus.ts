import { ALL_RIGHTS, permissionTable } from '../../src/utils/permissionTable'
import { type OrganizationNode, perWorld, type World } from '../world'

/** Rights as they are ticked, on two levels. */
export interface Menu {
  id: number
  menuName: string
  /** What a tick grants. A menu with children grants only its own tab, if it has one. */
  codes: string[]
  children: Menu[]
}

/** The app's codes whose keys match. */
const codesLike = (pattern?: RegExp) =>
  Object.entries(permissionTable).flatMap(([key, code]) => (pattern?.test(key) ? code : []))

const appMenu = (id: number, menuName: string, own?: RegExp, below: Record<string, RegExp> = {}): Menu => ({
  id,
  menuName,
  codes: codesLike(own),
  children: Object.entries(below).map(([name, pattern], index) => appMenu(id + index + 1, name, pattern)),
})

/** The web back office isn't ours, so its menus grant nothing that the app asks for. */
const webMenu = (id: number, menuName: string, ...below: string[]): Menu => ({
  id,
  menuName,
  codes: below.length > 0 ? [] : [`web:menu:${id}`],
  children: below.map((name, index) => webMenu(id + index + 1, name)),
})

export const menuTrees = {
  web: [
    webMenu(100, '工作台'),
    webMenu(200, '货柜管理', '货柜列表', '货柜分配', '告警记录'),
    webMenu(300, '订单管理', '订单查询', '订单导出', '退款记录'),
    webMenu(400, '商品管理', '商品资料', '商品分类'),
    webMenu(500, '报表中心', '销售报表'),
  ],
  app: [
    appMenu(1000, '首页', undefined, {
      销售数据: /^index_statistics/,
      订单数据: /^index_(order|notShopping)_data/,
      货柜数据: /^index_machine_data/,
      待办事项: /^index_todo/,
    }),
    appMenu(1100, '货柜', /^tabbar_machine/, {
      查看货柜: /^machine_(detail|detail_network|sell_preview|(stock|order)_select)$/,
      编辑货柜: /^machine_(edit|line_group)/,
      远程控制: /^machine_(open_door|restart|lock_unlock|(stop|renew)_sale|not_released)/,
      货柜设置: /^machine_(set_volume|auto_lock|take_photo|temperature|risk)/,
      上架与改价: /^machine_(goods_online|details_)/,
      激活与检测: /^(index_machine_active|machine_detail_check|material_)/,
    }),
    appMenu(1200, '订单', /^tabbar_order/, {
      销售订单: /^order_sale/,
      异常订单: /^order_abnormal/,
      客诉订单: /^order_complaint/,
      未支付订单: /^order_(batch|unpayed)/,
    }),
    appMenu(1300, '数据', /^tabbar_data/, { 销售统计: /^app_data_(?!gross)/, 毛利统计: /^app_data_gross/ }),
    appMenu(1400, '理货', undefined, {
      扫码配货与盘点: /^scan_code/,
      查看备货单: /^picking_list(_detail)?$/,
      生成与删除备货单: /^picking_list_(created|delete)/,
      库存与理货记录: /^(index_stock|tallying_record)/,
      修改库存: /^machine_stock_update/,
      缺货与临期预警: /^index_(hot|deadline)/,
    }),
    appMenu(1500, '商品', undefined, {
      商品库: /^goods_library/,
      商品模版: /^goods_template/,
      商品建模: /modeling/,
      运营策略: /^(sku_strategy|index_white_list)/,
    }),
    appMenu(1600, '财务', undefined, { 余额与提现: /^cash_/, 费用缴纳: /^capital_/, 商户进件: /mybank/ }),
    appMenu(1700, '组织与账号', undefined, {
      账号管理: /^account_/,
      组织管理: /^manage_organization/,
      新增组织: /^add_organization/,
    }),
    appMenu(1800, '售后服务', /work_order|^my_customer/),
  ],
}

const flatMenus = (menus: Menu[]) => menus.flatMap((menu) => [menu, ...menu.children])
export const allMenus = flatMenus([...menuTrees.web, ...menuTrees.app])

export const codesOfMenus = (ids: number[]) => allMenus.flatMap((menu) => (ids.includes(menu.id) ? menu.codes : []))

/** As much of a tree as these rights grant. */
export const grantedBy = (rights: string[], menus: Menu[]): Menu[] =>
  menus.flatMap((menu) => {
    const children = grantedBy(rights, menu.children)
    const isGranted = rights.includes(ALL_RIGHTS) || menu.codes.every((code) => rights.includes(code))
    return (menu.children.length > 0 ? children.length > 0 : isGranted) ? [{ ...menu, children }] : []
  })

export const idsGrantedBy = (rights: string[], menus: Menu[]) => flatMenus(grantedBy(rights, menus)).map(({ id }) => id)

/** The codes that an organization was given, by its id. The seeded ones have all. */
export const givenRightsOf = perWorld('givenRights', () => new Map<number, string[]>())

/** Of these rights, those that count in an organization: nobody has more than it, and it no more than those above it. */
export function rightsWithin(world: World, organization: OrganizationNode, rights = [ALL_RIGHTS]): string[] {
  const given = givenRightsOf(world).get(organization.organizationId)
  const left = given?.filter((code) => rights.includes(ALL_RIGHTS) || rights.includes(code)) ?? rights
  const parent = world.organizations.find((node) => node.organizationId === organization.parentId)
  return parent ? rightsWithin(world, parent, left) : left
}
