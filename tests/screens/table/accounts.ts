/*
 * Describes the way to the account screens, mostly by opening the account list, then one account,
 * then a button on it. Which account is opened matters, since its kind of range decides which
 * buttons it has. The organization screens are visited as the head office instead of the plain
 * merchant.
 */
import { detailOf, seeded } from '../../strategies/strategyWalk'
import { HEAD_OFFICE, type Screen, type Screens } from '../screen'

const as = HEAD_OFFICE

/** From the list to the account in that place, and on from there. */
const fromAccount = (place: number, ...buttons: (string | RegExp)[]): Screen => ({
  from: '/pages/manageAccount/manageAccount',
  // The first button of the row opens the account; the names given are then tapped in order on the
  // pages that follow.
  way: (app) => [app.screen.getByRole('article').nth(place).getByRole('button').first(), ...buttons.map(app.button)],
  steering: ['machineBelongType'],
})

/** The places of the accounts whose range is some cabinets, some line groups and some organizations. */
const [OF_CABINETS, OF_LINE_GROUPS, OF_ORGANIZATIONS] = [3, 2, 1]

/**
 * Matches the label with a count, as in `已选择3台货柜`, and the one without, `管理货柜`. The anchors keep
 * out others that end alike, such as `查看货柜`.
 */
const CABINETS = /^(已选择\d+台|管理)货柜$/
const LINE_GROUPS = /个线路分组|^管理线路分组$/
const ORGANIZATIONS = /^(修改|选择)组织$/

export const accounts = {
  '/pages/manageAccount/manageAccount': [{ taps: () => ['货柜信息筛选'] }, { name: "an organization's", as }],
  '/pages/manageAccount/detail/detail': [
    { ...fromAccount(OF_LINE_GROUPS), taps: (app) => [app.button(/^角色/)] },
    { name: 'a new account', query: 'type=add&organizationType=2&organizationId=2000', taps: () => ['请选择角色'] },
  ],
  '/pages/manageAccount/edit/editRange': fromAccount(OF_CABINETS, /^范围/),
  '/pages/manageAccount/edit/edit': fromAccount(OF_CABINETS, /^名称/),
  '/pages/manageAccount/orgnization/orgnization': {
    as,
    ...fromAccount(OF_ORGANIZATIONS, ORGANIZATIONS),
    // All are ticked before the search narrows the list, so the screen is read in both states.
    taps: (app) => [app.checkbox('全选'), () => app.screen.getByRole('searchbox').fill('西湖'), '搜索'],
  },
  '/pages/manageAccount/chooseOrganization/chooseOrganization': {
    as,
    taps: (app) => [app.screen.getByRole('button', { expanded: false })],
  },
  '/pages/manageAccount/machine/machine': fromAccount(OF_CABINETS, CABINETS),
  '/pages/manageAccount/unSelectMachine/unSelectMachine': [
    {
      ...fromAccount(OF_CABINETS, CABINETS, '添加货柜'),
      // The second button carries the count, so it has this name only after exactly one tick.
      taps: (app) => [app.screen.getByRole('checkbox').first(), '已选1台'],
    },
    {
      name: "a strategy's scope",
      as,
      from: detailOf(seeded.brands),
      // The same screen serves a strategy, reached from its scope tab instead of from an account.
      way: (app) => [app.tab('应用范围'), '编辑应用货柜'],
    },
  ],
  '/pages/manageAccount/delSelectMachine/delSelectMachine': fromAccount(OF_CABINETS, CABINETS, '移除货柜'),
  '/pages/manageAccount/organizationMachine/organizationMachine': { as, ...fromAccount(OF_ORGANIZATIONS, '查看货柜') },
  '/pages/manageAccount/lineGroupSelect/lineGroupSelect': fromAccount(OF_LINE_GROUPS, LINE_GROUPS, '添加分组'),
  '/pages/manageAccount/lineGroupManage/lineGroupManage': fromAccount(OF_LINE_GROUPS, LINE_GROUPS),
} satisfies Screens
