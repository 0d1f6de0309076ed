import type { OrderRow } from '../../src/api/orders/order'
import type { OrderListType } from '../../src/api/orders/orderDetail'
import { apiConfig } from '../../src/utils/apiConfig'
import { type App, expect } from '../walk'

const LISTS = {
  saleOrder: 'findAppSaleOrderPage',
  complaintsOrder: 'findAppComplaintOrderPage',
  abnormalOrder: 'findAppAbnormalOrderPage',
  unPayedOrder: 'getUnPayOrderPages',
}

type Wanted = (row: OrderRow) => unknown

/** The one order of a consumer whom docs/demo.md names. */
export const ofPhone = (phone: string) => (row: OrderRow) => (row.phone ?? row.mobile) === phone
export const isUnread = (order: OrderRow) => order.msgReadStatus === 'NO'

/** Starts on the orders tab, and gives a way straight to the first order of a list that is wanted. */
export async function startAtOrders(app: App, digit = 1, organization?: string) {
  const listing = app.page.waitForRequest(/orderApp\/findApp/)
  await app.startOn('/pages/order/order', digit, organization)
  const headers = (await listing).headers()

  return async (type: OrderListType, isWanted: Wanted, { layout = 'orderDetail', more = '' } = {}) => {
    const data = { pageNum: 1, pageSize: 300 }
    const reply = await app.page.request.post(`${apiConfig.app}/orderApp/${LISTS[type]}`, { headers, data })
    const { orderId }: OrderRow = (await reply.json()).data.records.find(isWanted)
    // A page that has just finished is still closing.
    await expect(app.screen).toBeVisible()
    const showMessage = type === 'unPayedOrder' ? 1 : 0
    await app.page.goto(
      `/#/pages/orderDetail/${layout}?orderId=${orderId}&type=${type}&showMessage=${showMessage}${more}`,
    )
    await expect(app.text(`订单编号: ${orderId}`)).toBeVisible()
    return orderId
  }
}

export const back = (app: App) => app.tap('返回')
export const remark = (app: App) => app.dialog.getByRole('textbox')

/** The amount of the row with that label, in cents and with its sign. */
export async function cents(app: App, label: string) {
  const text = await app.infoRow(label).innerText()
  return Math.round(100 * Number(text.replace(/[^\d.-]/g, '')))
}
