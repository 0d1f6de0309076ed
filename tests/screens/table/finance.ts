/*
 * Covers the money screens: withdrawals, their records, accounts, bills and the fees owed. Lists
 * that could be empty on their default dates are first widened to last month, and the detail pages
 * are reached through the rows this brings. The fee screens are visited as an account that owes
 * them.
 */
import { getDate } from '../../../src/utils/dates'
import { pickDaysSince } from '../../finance/financeWalk'
import type { App } from '../../walk'
import type { Screen, Screens } from '../screen'

/** Owes every kind of fee, and has had a transfer rejected. */
const debtor: Screen['as'] = [9]

/** The lists open on today or on this month, which may have no rows yet. */
const sinceLastMonth = (app: App) => [app.field('选择时间'), () => pickDaysSince(app, 1), '搜索']

/**
 * Places count from 0, so `record(2)` opens the third row and `record(1)`, the failure, the
 * second. They depend on the order in which the list shows the seeded records.
 */
const record = (place: number): Screen => ({
  from: '/pages/cashPage/cashRecord',
  // The dates are set anew here, because the detail buttons exist only once there are rows.
  way: (app) => [...sinceLastMonth(app), app.button(/详情$/).nth(place)],
  steering: ['cashoutAccountType', 'status'],
})

/**
 * The place picks the kind of account to set up: 1 is the bank card, 2 the WeChat change.
 */
const account = (place: number): Screen => ({
  from: '/pages/cashPage/cashSetting',
  way: (app) => [app.button('配置账户').nth(place)],
  steering: ['orgAccountType', 'cashoutAccountType'],
})

export const finance = {
  '/pages/cashPage/cashPage': { steering: ['orgAccountType'] },
  '/pages/cashPage/cashDetail': [
    {
      query: 'cashType=wxpay',
      // The second way of withdrawal is chosen and confirmed before an amount is entered, as the
      // form depends on it.
      taps: (app) => [
        app.button(/^提现方式/),
        app.dialog.getByRole('radio').nth(1),
        '确定',
        () => app.field('0.00').fill('100'),
        '提现',
      ],
      steering: ['availableBalance', 'cashoutAccountEnableState'],
    },
    {
      name: 'an offline transfer',
      query: 'cashType=wxpay',
      // The third way needs a bank branch. The province is tapped before the city, which belongs
      // to it, and the branch is asked for last.
      taps: (app) => [
        app.button(/^提现方式/),
        app.dialog.getByRole('radio').nth(2),
        '确定',
        '请选择开户省市',
        app.dialog.getByText('湖北省'),
        app.dialog.getByText('仙桃市'),
        '请选择支行全称',
      ],
      steering: ['cashoutAccountEnableState'],
    },
  ],
  '/pages/cashPage/cashRecord': { way: sinceLastMonth },
  '/pages/cashPage/recordDetails': [record(2), { name: 'a failure', ...record(1) }],
  '/pages/cashPage/cashSetting': { steering: ['orgAccountType', 'cashoutAccountType'] },
  '/pages/cashPage/cashConfigAccount': [
    { name: 'a bank card', ...account(1) },
    { name: 'WeChat change', ...account(2) },
  ],
  '/pages/cashPage/billList/billList': {
    way: sinceLastMonth,
    taps: (app) => [app.tab('储值账单')],
    sure: ['billingDate'],
  },
  '/pages/cashPage/billList/detail': [
    { query: `tabIndex=0&billingDate=${getDate(-1)}` },
    { name: 'the stored value', query: `tabIndex=1&billingDate=${getDate(-1)}` },
  ],
  '/pages/cashPage/payment/payment': { as: debtor, taps: () => ['1笔转账已驳回'], sure: ['busCode'] },
  '/pages/cashPage/payment/detail/device': { as: debtor },
  '/pages/cashPage/payment/detail/identification': { as: debtor },
  '/pages/cashPage/payment/detail/service': {
    as: debtor,
    // The page opens on another tab, so these two are tapped to be read as well.
    taps: (app) => [app.tab('平台服务费'), app.tab('手机验证服务费')],
  },
  '/pages/cashPage/expenseDetail/expenseDetail': { as: debtor, sure: ['billingDate', 'feeCode'] },
  '/pages/cashPage/expenseDetail/detail/detail': {
    as: debtor,
    from: '/pages/cashPage/expenseDetail/expenseDetail',
    // Several fees may be listed, and any one will do to show the detail.
    way: (app) => [app.button(/应付金额/).first()],
    sure: ['billingDate', 'feeCode'],
  },
  '/pages/cashPage/paymentRecord/paymentRecord': { as: debtor },
} satisfies Screens
