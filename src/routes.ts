/*
 * Holds the table of the app's pages: for each address a title and the flags that say how the page
 * is shown and who may see it. The table is checked with `satisfies` instead of being annotated,
 * so a missing page, an unknown address or a misspelled flag fails the type check, while the exact
 * keys and flags stay known to the compiler. `PagePath` and `TabPath` are derived from those, and
 * follow by themselves when an entry changes. At run time the pages are looked up in `routes`,
 * which adds the gallery to the table in demo mode.
 */
import type { PageFile } from './pageFile'

/**
 * What the table says of one page. Each flag is either `true` or left out; `false` doesn't pass
 * the type check, so there is one way to say no. The literal type also matters to `TabPath`, which
 * looks for exactly `tab: true`. The title is required but may be empty, as it is for
 * '/pages/webView/webView' and '/pages/manageAccount/edit/edit', which do not set `ownBar` either.
 */
export interface Route {
  title: string
  /** One of the five tabs: switched to, never pushed, and kept once visited. */
  tab?: true
  /** The page draws its own header, so the frame draws no title bar. */
  ownBar?: true
  /** Lies over the page below, transparent and without a title bar. */
  overlay?: true
  /**
   * Independent of `noScroll`: '/pages/statistics/statistics' has this flag without that one, and
   * '/pages/payManage/serviceList/serviceList' has it the other way round. A page that needs both
   * must name both, as '/pages/deadlineWarning/deadlineWarning' does.
   */
  noBounce?: true
  /**
   * No tab has it. The three numbered steps, from '基本信息填写(1/3)' to '其余设置(3/3)', all do, and so
   * does the overlay '/pages/forcedUpdating/forcedUpdating'. Each step has to carry the flag
   * itself, since one entry has no effect on the next.
   */
  noBackSwipe?: true
  /** The page doesn't scroll; something inside it does. */
  noScroll?: true
  /**
   * Set for '/pages/cashPage/cashPage' alone. Pages whose address begins alike, such as
   * '/pages/cashPage/cashDetail', don't take it over: an entry inherits nothing from another,
   * however close their addresses are.
   */
  whiteTitle?: true
  /** The text of a button at the right of the title bar; the page takes its taps with `useTitleBar`. */
  button?: string
  /** Can be seen without a login. */
  open?: true
  /**
   * Not tied to `open`: '/pages/organization/organization' has this flag but isn't open, while
   * '/pages/login/forget' is open but lacks it. Only the login page and the forced update have
   * both.
   */
  noWatermark?: true
  /** Two fingers enlarge it on a phone. */
  zoomable?: true
}

/** Every page, by its area. The address names the file: the type check refuses either without the other. */
const table = {
  // session
  '/pages/login/login': { title: '', ownBar: true, noBounce: true, open: true, noWatermark: true },
  '/pages/login/forget': { title: '修改密码', noBounce: true, noBackSwipe: true, open: true },
  '/pages/organization/organization': { title: '组织选择', noWatermark: true },
  '/pages/forcedUpdating/forcedUpdating': {
    title: '',
    overlay: true,
    noBackSwipe: true,
    noScroll: true,
    open: true,
    noWatermark: true,
  },

  // home
  '/pages/index/index': { title: '首页', tab: true, ownBar: true },
  '/pages/my/my': { title: '我的', tab: true, ownBar: true },
  '/pages/webView/webView': { title: '', open: true, zoomable: true },
  '/pages/my/aboutUs/aboutUs': { title: '' },
  '/pages/activityWebview/activityWebview': { title: '' },

  // statistics
  '/pages/statistics/statistics': { title: '数据', tab: true, ownBar: true, noBounce: true },

  // cabinets
  '/pages/container/container': { title: '货柜', tab: true, ownBar: true, noBounce: true },
  '/pages/containerAbnormal/containerRisk': { title: '风险货柜列表' },
  '/pages/containerUnsalable/unsalable': { title: '滞销货柜列表' },
  '/pages/containerDetail/containerDetail': { title: '货柜详情' },
  '/pages/containerEdit/containerEdit': { title: '编辑货柜' },
  '/pages/networkHistory/networkHistory': { title: '网络质量历史' },
  '/pages/container/changeOrganization/changeOrganization': { title: '选择组织' },
  '/pages/container/selectMachine/selectMachine': { title: '选择货柜' },
  '/pages/containerDetail/editInventory/editInventory': { title: '修改库存' },
  '/pages/containerDetail/lineGroup/lineGroup': { title: '线路分组' },

  // detection
  '/pages/detection/code': { title: '货柜编码' },
  '/pages/detection/machineDetection': { title: '货柜检测' },
  '/pages/detection/machineDetectionDetails': { title: '货柜检测' },

  // temperatures
  '/pages/containerTemperature/containerTemperature': { title: '温度器管理' },
  '/pages/containerTemperature/components/history': { title: '货柜历史温度', noBounce: true },
  '/pages/attemperation/attemperation': { title: '货柜温度管理' },

  // stickers
  '/pages/materialRenovation/materialRenovation': { title: '改造列表' },
  '/pages/materialRenovation/create/create': { title: '购物码更换页面' },
  '/pages/materialRenovation/detail/detail': { title: '改造详情' },

  // orders
  '/pages/order/order': { title: '订单', tab: true, ownBar: true, noBounce: true },
  '/pages/order/message/message': { title: '批量催缴', noBounce: true },
  '/pages/order/analysis/analysis': { title: '未支付订单分析' },
  '/pages/orderDetail/orderDetail': { title: '订单详情', noBounce: true },
  '/pages/complaintDetails/complaintDetails': { title: '客诉详情', noBounce: true },
  '/pages/closeOrder/closeOrder': { title: '关闭订单' },
  '/pages/videoPage/videoPage': { title: '查看视频' },
  '/pages/orderAmend/orderAmend': { title: '修正订单', noBounce: true },
  '/pages/adjustDetail/adjustDetail': { title: '调整明细', noBounce: true },
  '/pages/orderDetail/oldOrderDetail': { title: '订单详情', noBounce: true },
  '/pages/orderAmend/oldOrderAmend': { title: '修正订单', noBounce: true },
  '/pages/adjustDetail/oldAdjustDetail': { title: '调整明细', noBounce: true },

  // door: refilling and counting at the cabinet
  '/pages/tallyList/tallyList': { title: '配货单', button: '开门' },
  '/pages/goodsList/goodsList': { title: '添加商品' },
  '/pages/uploadInfo/uploadInfo': { title: '上传凭证' },
  '/pages/uploadInfoAgo/uploadInfo': { title: '上传凭证' },
  '/pages/checkInventory/checkInventory': { title: '盘点库存', button: '开门' },
  '/pages/barcode/barcode': { title: '扫码' },
  '/pages/barcode/code': { title: '货柜编码' },
  '/pages/uploadInfoAgo/photoExample/photoExample': { title: '拍照示例' },

  // stock, with picking lists and tally records
  '/pages/pickingList/pickingList': { title: '备货单' },
  '/pages/stockDetail/stockDetail': { title: '备货单详情' },
  '/pages/tallyRecord/tallyRecord': { title: '理货记录' },
  '/pages/tallyRecordDetail/tallyRecordDetail': { title: '理货记录' },
  '/pages/containerInventory/containerInventory': { title: '库存管理' },
  '/pages/containerInventory/inventoryDetail/inventoryDetail': { title: '货柜库存详情' },
  '/pages/pickingList/listSummary/listSummary': { title: '备货单汇总' },

  // shelves, with warnings
  '/pages/goodsShelves/goodsShelves': { title: '在售商品' },
  '/pages/goodsShelves/onlineGoods/onlineGoods': { title: '选择商品' },
  '/pages/deadlineWarning/deadlineWarning': { title: '临期预警', noBounce: true, noBackSwipe: true, noScroll: true },
  '/pages/deadlineWarning/deadlineWarningDetail': {
    title: '临期预警详情',
    noBounce: true,
    noBackSwipe: true,
    noScroll: true,
  },
  '/pages/deadlineWarning/addWarnGoods': { title: '添加商品', noBounce: true, noBackSwipe: true, noScroll: true },
  '/pages/deadlineWarning/addMachine/addMachine': { title: '添加商品' },
  '/pages/deadlineWarning/addMachine': { title: '货柜范围' },
  '/pages/deadlineWarning/unSelectMachine/unSelectMachine': { title: '添加货柜' },
  '/pages/outStockWarning/outStockWarning': { title: '断品预警', noBounce: true, noBackSwipe: true, noScroll: true },
  '/pages/outStockWarning/outStockWarnDetail': { title: '断品详情', noBounce: true, noBackSwipe: true, noScroll: true },
  '/pages/outStockWarning/addWarnGoods': { title: '添加商品' },
  '/pages/goodsShelves/strategyDetail/strategyDetail': { title: '上架失败原因' },

  // libraries
  '/pages/templatePage/templatePage': { title: '导入模板' },
  '/pages/templateDetail/templateDetail': { title: '模板详情' },
  '/pages/goodsLibrary/goodsLibrary': { title: '商品库' },
  '/pages/libraryDetail/libraryDetail': { title: '商品库详情' },
  '/pages/updateGoods/updateGoods': { title: '修改商品' },
  '/pages/libraryDetail/addGoods/addGoods': { title: '添加商品' },
  '/pages/libraryDetail/addOrganization/addOrganization': { title: '添加组织' },
  '/pages/libraryDetail/addMachine/index': { title: '添加货柜' },
  '/pages/libraryDetail/changeLibrary/changeLibrary': { title: '切换商品库' },
  '/pages/libraryDetail/libraryGoodsDetail/libraryGoodsDetail': { title: '商品库详情' },
  '/pages/goodsLibrary/addLibrary/addLibrary': { title: '创建商品库' },

  // templates
  '/pages/goodsTemplate/goodsTemplate': { title: '商品模版' },
  '/pages/goodsTemplate/components/templateDetail/templateDetail': { title: '商品模版详情' },
  '/pages/goodsTemplate/components/editGoods/editGoods': { title: '编辑商品' },
  '/pages/goodsTemplate/components/addMachine/addMachine': { title: '添加货柜' },
  '/pages/goodsTemplate/components/addMachine/goodsDetail/goodsDetail': { title: '已上架商品' },
  '/pages/goodsTemplate/components/addTemplate/addTemplate': { title: '创建商品模版' },

  // modeling
  '/pages/modeling/modeling': { title: '商品建模' },
  '/pages/modeling/createModel/createModel': { title: '申请建模', noBackSwipe: true },
  '/pages/modeling/uploadImage/uploadImage': { title: '申请建模', noBackSwipe: true },
  '/pages/modeling/examplePage/examplePage': { title: '建模图片要求' },
  '/pages/modeling/detail/detail': { title: '商品建模详情', noBackSwipe: true },
  '/pages/modeling/cropImage/cropImage': { title: '图片裁剪' },

  // strategies
  '/pages/strategyDetail/strategyDetail': { title: '策略详情' },
  '/pages/operationStrategy/priceStrategy/index': { title: '运营策略', noBounce: true },
  '/pages/operationStrategy/addPriceStrategy/index': { title: '新增策略' },
  '/pages/operationStrategy/strategyDetail/priseStrategy': { title: '策略详情', noBounce: true },
  '/pages/operationStrategy/strategyDetail/addManually': { title: '手动新增条目' },
  '/pages/operationStrategy/strategyDetail/copyStrategy': { title: '复制已有新增条目', noBounce: true },
  '/pages/operationStrategy/strategyDetail/addManuallyPrise': { title: '手动新增条目' },
  '/pages/operationStrategy/strategyDetail/searchGoods': { title: '搜索添加商品', noBounce: true },
  '/pages/whiteList/whiteList': { title: '价格白名单' },
  '/pages/whiteList/addWhiteList/addWhiteList': { title: '新增白名单' },

  // finance
  '/pages/cashPage/cashPage': { title: '财务管理', whiteTitle: true },
  '/pages/cashPage/cashDetail': { title: '提现中心' },
  '/pages/cashPage/cashRecord': { title: '提现记录' },
  '/pages/cashPage/recordDetails': { title: '提现记录' },
  '/pages/cashPage/cashSetting': { title: '提现设置' },
  '/pages/cashPage/cashConfigAccount': { title: '配置账户' },
  '/pages/cashPage/billList/billList': { title: '财务帐单' },
  '/pages/cashPage/billList/detail': { title: '账单明细' },
  '/pages/cashPage/payment/payment': { title: '费用支付' },
  '/pages/cashPage/payment/detail/device': { title: '设备款明细' },
  '/pages/cashPage/payment/detail/identification': { title: '算法识别费明细' },
  '/pages/cashPage/payment/detail/service': { title: '运营服务费明细' },
  '/pages/cashPage/expenseDetail/expenseDetail': { title: '费用明细' },
  '/pages/cashPage/expenseDetail/detail/detail': { title: '费用详情' },
  '/pages/cashPage/paymentRecord/paymentRecord': { title: '支付记录' },

  // onboarding: ways to be paid
  '/pages/payManage/serviceList/serviceList': { title: '服务商进件', noBackSwipe: true, noScroll: true },
  '/pages/payManage/entryInformation/entryInformation': { title: '提交资料' },

  // organizations
  '/pages/addOrganization/selectOrganization/selectOrganization': { title: '组织选择' },
  '/pages/addOrganization/fillInfo/fillInfo': { title: '基本信息填写(1/3)', noBackSwipe: true },
  '/pages/addOrganization/operationsSet/operationsSet': { title: '运营设置(2/3)', noBackSwipe: true },
  '/pages/addOrganization/otherSet/otherSet': { title: '其余设置(3/3)', noBackSwipe: true },
  '/pages/addOrganization/uploadBusinessLicense/uploadBusinessLicense': { title: '经营亮证', noBackSwipe: true },
  '/pages/addOrganization/authSet/authSet': { title: '功能权限设置', noBackSwipe: true },
  '/pages/addOrganization/goodsAuth/goodsAuth': { title: '商品权限设置', noBackSwipe: true },
  '/pages/addOrganization/rolesAuth/rolesAuth': { title: '分配角色', noBackSwipe: true },
  '/pages/addOrganization/orgManage/orgManage': { title: '组织管理', noBackSwipe: true },
  '/pages/addOrganization/addRole/addRole': { title: '新增角色', noBackSwipe: true },
  '/pages/addOrganization/authDetail/authDetail': { title: '功能权限' },

  // accounts
  '/pages/manageAccount/manageAccount': { title: '账号管理' },
  '/pages/manageAccount/detail/detail': { title: '' },
  '/pages/manageAccount/edit/editRange': { title: '修改范围', noBounce: true, noBackSwipe: true, noScroll: true },
  '/pages/manageAccount/edit/edit': { title: '' },
  '/pages/manageAccount/orgnization/orgnization': {
    title: '添加组织',
    noBounce: true,
    noBackSwipe: true,
    noScroll: true,
  },
  '/pages/manageAccount/chooseOrganization/chooseOrganization': { title: '组织选择' },
  '/pages/manageAccount/machine/machine': { title: '货柜范围', noBounce: true, noBackSwipe: true, noScroll: true },
  '/pages/manageAccount/unSelectMachine/unSelectMachine': {
    title: '添加货柜范围',
    noBounce: true,
    noBackSwipe: true,
    noScroll: true,
  },
  '/pages/manageAccount/delSelectMachine/delSelectMachine': {
    title: '移除货柜范围',
    noBounce: true,
    noBackSwipe: true,
    noScroll: true,
  },
  '/pages/manageAccount/organizationMachine/organizationMachine': { title: '货柜范围' },
  '/pages/manageAccount/lineGroupSelect/lineGroupSelect': { title: '添加线路分组' },
  '/pages/manageAccount/lineGroupManage/lineGroupManage': { title: '线路分组范围' },

  // workOrders
  '/pages/workOrder/workOrder': { title: '售后工单' },
  '/pages/workOrder/detail/detail': { title: '工单详情' },
  '/pages/workOrder/createWorkOrder/createWorkOrder': { title: '提交工单' },

  // messages
  '/pages/message/message': { title: '消息列表', ownBar: true },
  '/pages/message/detail/detail': { title: '消息详情' },
  '/pages/todoList/todoList': { title: '待办事项', ownBar: true },
  '/pages/message/detail/feedback': { title: '消息详情' },

  // documents
  '/pages/helpArea/helpArea': { title: '帮助专区' },
  '/pages/customerService/index': { title: '联系客服' },
} satisfies Record<PageFile, Route>

/**
 * The table's own type, with each address as a key and for each entry just the flags that are
 * written there. Had the table been annotated as `Record<PageFile, Route>`, every entry would be a
 * plain `Route` whose `tab` is optional, and `TabPath` would shrink to `never`.
 */
type Table = typeof table

/** The released app has no gallery. */
const gallery = { '/pages/gallery/gallery': { title: '控件一览' } }

/**
 * Any address that the type check lets code name. The gallery's is among them in every build,
 * though `routes` has an entry for it in demo mode only. So even a valid `PagePath` can find
 * nothing in `routes`, and the result of a lookup has to be checked.
 */
export type PagePath = keyof Table | keyof typeof gallery
/**
 * The addresses of the tabs, picked by the compiler. The mapped type gives each address itself if
 * its entry has `tab: true`, and `never` if not; indexing it with all the keys then joins the
 * results into a union, from which `never` drops out. So '/pages/order/order' stays and
 * '/pages/orderDetail/orderDetail' goes. What remains are the index, my, statistics, container and
 * order pages. Setting or removing the flag in the table changes this type too, so code that lists
 * the tabs by it is checked again.
 */
export type TabPath = { [P in keyof Table]: Table[P] extends { tab: true } ? P : never }[keyof Table]

/**
 * The table for lookups at run time. Outside demo mode the condition is `false`, and spreading
 * `false` adds no key; in demo mode it is the gallery's entry. The wide key type lets any string
 * be looked up, also one that isn't known to be a page, and the `undefined` in the value type
 * makes the caller deal with an address that has no entry. Keys match as a whole: '/pages/my/my'
 * is found, but not the same address with a query behind it, which has to be cut off first. The
 * entries are the table's own objects, not copies, so they must not be changed.
 */
export const routes: Record<string, Route | undefined> = {
  ...table,
  ...(import.meta.env.MODE === 'demo' && gallery),
}

/**
 * Its entry must keep `open`, or the page for logging in would itself ask for a login. As a
 * constant it has its literal type, so it passes as a `PagePath`, but not as a `TabPath`.
 */
export const LOGIN_PAGE = '/pages/login/login'
/**
 * A tab, and so a `TabPath` as well: it is to be switched to, not pushed. Its entry isn't `open`,
 * so it is no place to send someone who hasn't logged in; that is what `LOGIN_PAGE` is for.
 */
export const HOME_PAGE = '/pages/index/index'
