/*
 * Takes the head office through creating an organization and through managing one. Both begin at
 * the same picker, told apart by `from` in its query. The helpers hold the beginnings that several
 * pages share, `secondStep` for creating, `merchant` and `role` for managing, and a row adds the
 * taps that are left to its own page.
 */
import { fillBasics } from '../../organizations/organizationWalk'
import type { App } from '../../walk'
import { HEAD_OFFICE, type Screens } from '../screen'

const PICKER = '/pages/addOrganization/selectOrganization/selectOrganization'
const as = HEAD_OFFICE
const sure = ['regionCode']
const creating = { as, sure, from: `${PICKER}?from=add` }
const managing = { as, sure, from: `${PICKER}?from=manage` }

/**
 * The middle step types, so it is a function; the walk calls it and comes to rest as after a tap.
 */
const secondStep = (app: App) => ['确认选择,开始创建', () => fillBasics(app, '城北片区', '95188'), '下一步']
/** The last in the tree is 滨江鲜食, which has a rejected permit and doors with a threshold of their own. */
const merchant = (app: App) => [app.radio(/./).last(), '确认选择,进入详情']
/**
 * `place` counts from zero, so 3 opens the fourth article.
 */
const role = (app: App, place: number) => [
  '确认选择,进入详情',
  app.tab('角色管理'),
  app.screen.getByRole('article').nth(place).getByRole('button').first(),
]

export const organizations = {
  [PICKER]: { ...managing, taps: (app) => [() => app.screen.getByRole('searchbox').fill('西湖'), '搜索'] },
  '/pages/addOrganization/fillInfo/fillInfo': {
    ...creating,
    way: () => ['确认选择,开始创建'],
    taps: (app) => [app.button(/^请选择/)],
  },
  '/pages/addOrganization/operationsSet/operationsSet': {
    ...creating,
    way: secondStep,
    taps: () => ['请选择支付配置'],
  },
  '/pages/addOrganization/otherSet/otherSet': {
    ...creating,
    // The permissions are confirmed as they stand, while the goods library first gets one tick.
    way: (app) => [
      ...secondStep(app),
      ...['点击设置权限', '确认', '点击分配商品库'],
      app.screen.getByRole('checkbox').first(),
      ...['确认', '下一步'],
    ],
    taps: (app) => [app.screen.getByRole('checkbox', { name: '在该组织下创建一个商户' })],
  },
  '/pages/addOrganization/uploadBusinessLicense/uploadBusinessLicense': {
    ...managing,
    // Either label will do, so the walk doesn't depend on which of the two the merchant's permit
    // shows.
    way: (app) => [...merchant(app), app.button(/^点击(修改|上传)$/)],
    steering: ['attachmentType', 'auditStatus'],
  },
  '/pages/addOrganization/authSet/authSet': {
    ...managing,
    // The two dots stand for any two characters: 点击设置权限 and 点击修改权限 would both match.
    way: (app) => [...merchant(app), app.tab('运营设置'), app.button(/^点击..权限$/)],
    taps: (app) => [app.tab('app权限'), app.panel.getByRole('button', { name: /\d\/\d/ }).first()],
  },
  '/pages/addOrganization/goodsAuth/goodsAuth': {
    ...managing,
    way: (app) => [...merchant(app), app.tab('运营设置'), app.button(/^点击..商品库$/)],
  },
  '/pages/addOrganization/rolesAuth/rolesAuth': { ...creating, way: (app) => [...secondStep(app), '点击分配角色'] },
  '/pages/addOrganization/orgManage/orgManage': [
    {
      ...managing,
      way: merchant,
      taps: (app) => [app.tab('角色管理'), app.tab('运营设置'), app.button(/^(点击修改|请选择)支付配置$/)],
      steering: ['organizationType'],
    },
    {
      name: 'a new threshold',
      ...managing,
      // Goes one tab further than the row above, so that its taps can begin with the threshold.
      way: (app) => [...merchant(app), app.tab('运营设置')],
      taps: (app) => ['修改', app.dialog.getByRole('slider'), '确定', '确认', '确认并继续修改', '（查看）'],
    },
  ],
  '/pages/addOrganization/addRole/addRole': { ...managing, way: (app) => role(app, 3), taps: () => ['点击修改组织'] },
  '/pages/addOrganization/authDetail/authDetail': {
    as,
    query: 'roleId=4&orgId=1200',
    taps: (app) => [app.tab('app权限'), app.panel.getByRole('button', { name: /\d\/\d/ }).first()],
  },
} satisfies Screens
