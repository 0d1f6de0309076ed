import { HEAD_OFFICE, type Screens } from '../screen'

const ORDERS = '/pages/order/order'

export const orders = {
  [ORDERS]: {
    as: HEAD_OFFICE,
    taps: (app) => [app.tab('异常订单'), app.button('筛选').last(), '确定', app.tab('销售订单'), app.tab('未支付订单')],
  },
  '/pages/order/message/message': { from: ORDERS, way: (app) => [app.tab('未支付订单'), '批量催缴'] },
  '/pages/order/analysis/analysis': { as: HEAD_OFFICE },
} satisfies Screens
