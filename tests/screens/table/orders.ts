/*
 * Leads to the order pages, for the greater part from the order list and on through one order.
 * `orderOf` builds the steps that search a list by phone number and open the hit; `unpaid` and
 * `toAmendment` fix the list and the number. The new and the old pages share these ways and differ
 * in `NEW` or `OLD`.
 */
import type { App } from '../../walk'
import { HEAD_OFFICE, type Screen, type Screens, type Step } from '../screen'

const ORDERS = '/pages/order/order'
const NEW = { from: ORDERS, sure: ['machineCode'] } satisfies Screen
/** This company has the old pages. */
const OLD = { ...NEW, as: [2, '青禾校园店'] } satisfies Screen

/**
 * Counting starts at zero, so this is the second button of the first article.
 */
const firstOrder = (app: App) => app.panel.getByRole('article').first().getByRole('button').nth(1)

/** To the one order of a consumer whom the README names, and on from there. */
const orderOf =
  (list: string, phone: string, ...further: Step[]) =>
  (app: App): Step[] => [
    app.tab(list),
    async () => {
      // Typing and Enter form one step, so the walk comes to rest only after the search.
      await app.panel.getByRole('searchbox').fill(phone)
      await app.panel.getByRole('searchbox').press('Enter')
    },
    firstOrder(app),
    ...further,
  ]
/**
 * Further taps go behind the opening of the order: `unpaid('关闭订单')` ends with that button,
 * `unpaid()` stops at the opened order.
 */
const unpaid = (...further: Step[]) => orderOf('未支付订单', '13900000002', ...further)
const toAmendment = orderOf('销售订单', '13900000004', '修正订单')
const amending = (app: App) => [app.button('增加').first(), '移除']
/**
 * Passes through three states and opens an order only in the last.
 */
const toSettledComplaint = (app: App) => [...['待处理', '处理中', '处理完成'].map(app.button), firstOrder(app)]

export const orders = {
  [ORDERS]: {
    as: HEAD_OFFICE,
    taps: (app) => [app.tab('异常订单'), app.button('筛选').last(), '确定', app.tab('销售订单'), app.tab('未支付订单')],
  },
  '/pages/order/message/message': { from: ORDERS, way: (app) => [app.tab('未支付订单'), '批量催缴'] },
  '/pages/order/analysis/analysis': { as: HEAD_OFFICE },
  '/pages/orderDetail/orderDetail': [
    { ...NEW, way: unpaid(), taps: () => ['详情'] },
    { ...NEW, name: 'a complaint', way: toSettledComplaint, taps: () => ['客诉消息1'] },
    { ...NEW, name: 'an anomaly', way: (app) => [app.tab('异常订单'), firstOrder(app)] },
  ],
  '/pages/complaintDetails/complaintDetails': {
    ...NEW,
    way: (app) => [...toSettledComplaint(app), '客诉消息1', '查看详情'],
  },
  '/pages/closeOrder/closeOrder': { ...NEW, way: unpaid('关闭订单') },
  '/pages/videoPage/videoPage': { ...NEW, way: (app) => [firstOrder(app), '查看视频'] },
  '/pages/orderAmend/orderAmend': { ...NEW, way: toAmendment, taps: amending },
  '/pages/adjustDetail/adjustDetail': { ...NEW, way: unpaid('查看详情') },
  '/pages/orderDetail/oldOrderDetail': { ...OLD, way: unpaid(), taps: () => ['支付记录', '详情'] },
  '/pages/orderAmend/oldOrderAmend': { ...OLD, way: toAmendment, taps: amending },
  '/pages/adjustDetail/oldAdjustDetail': { ...OLD, way: unpaid('查看详情') },
} satisfies Screens
