/*
 * Lists the cabinet screens: the list, a cabinet's detail and the pages that lead on from it. Some
 * open straight from a query; others start on the detail page and are reached by its buttons. The
 * merchant's entries share one cabinet, while the change of organization uses one of the head
 * office.
 */
import { HEAD_OFFICE, type Screens } from '../screen'

const CABINETS = '/pages/container/container'
const CABINET = 'id=2000001&machineCode=QM2000001&doorNum=2'
const DETAIL = `/pages/containerDetail/containerDetail?${CABINET}`

export const cabinets = {
  [CABINETS]: [
    { taps: (app) => [app.tab('异常'), app.tab('未激活')] },
    { name: "an organization's", as: HEAD_OFFICE, taps: () => ['筛选'] },
  ],
  '/pages/containerAbnormal/containerRisk': { as: HEAD_OFFICE },
  '/pages/containerUnsalable/unsalable': { as: HEAD_OFFICE },
  '/pages/containerDetail/containerDetail': [
    { query: CABINET, taps: () => ['展开全部', '展开', '照明设置'] },
    {
      name: "a door's settings",
      query: CABINET,
      // Each dialog is closed before the next one is opened, since it would otherwise lie over the
      // buttons beneath.
      taps: () => ['音量设置', '取消', '自动停售', '取消', '拍照设置', '取消', '支付宝准入门槛'],
    },
    { name: 'with expiring goods', query: 'id=2000015&machineCode=QM2000015' },
  ],
  '/pages/containerEdit/containerEdit': {
    from: DETAIL,
    way: () => ['编辑'],
    // The city sheet has to be gone before the scene type can be tapped.
    taps: (app) => [app.button(/^请选择城市/), '关闭', app.button(/^请选择场景类型/)],
    sure: ['regionCode', 'value'],
  },
  '/pages/networkHistory/networkHistory': { query: 'machineId=2000001&doorNum=DEFAULT_DOOR' },
  '/pages/container/changeOrganization/changeOrganization': {
    as: HEAD_OFFICE,
    from: '/pages/containerDetail/containerDetail?id=1211001&machineCode=QM1211001',
    way: () => ['更换组织'],
  },
  '/pages/container/selectMachine/selectMachine': {
    as: HEAD_OFFICE,
    // A work order holds the fourth.
    taps: (app) => [app.screen.getByRole('checkbox', { name: /QM1211004/ }), '下一步,选择组织'],
  },
  '/pages/containerDetail/editInventory/editInventory': {
    query: 'machineId=2000001&machineCode=QM2000001&doorNum=DEFAULT_DOOR',
  },
  '/pages/containerDetail/lineGroup/lineGroup': {
    from: DETAIL,
    // The details are unfolded first, then the line group's button is looked for among them.
    way: (app) => ['展开全部', app.button(/线路分组/)],
  },
} satisfies Screens
