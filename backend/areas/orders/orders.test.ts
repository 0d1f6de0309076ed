// @vitest-environment node
import { expect, test } from 'vitest'
import { apiConfig, PASSWORD_GRANT } from '../../../src/utils/apiConfig'
import { ordersOf } from '../../records/orders'
import { createBackEnd } from '../../server'
import { CLIENT } from '../../tokens'
import { createWorld, FIRST_PASSWORD } from '../../world'

const backEnd = createBackEnd()

async function signIn(username: string, company: string, organization: string) {
  const body = new URLSearchParams({ username, grant_type: PASSWORD_GRANT, password: FIRST_PASSWORD })
  const reply = await backEnd.request(`${apiConfig.uaa}/oauth/token`, {
    method: 'POST',
    headers: { Authorization: CLIENT },
    body,
  })
  const Authorization = `Bearer ${(await reply.json()).data.access_token}`
  const headers = { Authorization, 'x-company-header': company, 'x-organization-header': organization }
  return async (call: string, query: object = {}) =>
    (
      await backEnd.request(`${apiConfig.app}/orderApp/${call}`, {
        method: 'POST',
        headers,
        body: JSON.stringify(query),
      })
    ).json()
}

const ask = await signIn('13800000002', '12', '1200')
const tenDaysAgo = Date.now() - 10 * 86_400_000
const period = { createStartTime: tenDaysAgo, createEndTime: tenDaysAgo }

test.each(
  Object.entries({
    findAppSaleOrderPage: {
      ...period,
      customerIdList: [500_000],
      merchantFuzzyName: '滨江',
      orderPayStatusList: ['PAYING'],
      orderRefundStatusList: ['REFUND_FAIL'],
      orderStatusList: ['ORDER_CLOSE'],
      closeList: ['CANCEL'],
      orderCreatTypeList: ['CARD'],
    },
    findAppComplaintOrderPage: { merchantFuzzyName: '滨江', complaintStatusList: ['DONE'] },
    findAppAbnormalOrderPage: {
      ...period,
      merchantFuzzyName: '滨江',
      orderAnomalyStatus: ['DONE'],
      recogAnomalyList: ['BY_ABNORMAL'],
      orderCreatTypeList: ['WX_APPLETS'],
    },
    getUnPayOrderPages: {
      ...period,
      appMerchantName: '滨江',
      payStatusList: ['PAY_PART'],
      deductionTypeList: ['AUTO_RECOVERY'],
      createTypeList: ['WX_APPLETS'],
    },
  }),
)('every field narrows %s', async (call, fields) => {
  const all = (await ask(call)).data.total
  for (const [field, value] of Object.entries(fields)) {
    const { total } = (await ask(call, { [field]: value })).data
    expect(total, field).toBeGreaterThan(0)
    expect(total, field).toBeLessThan(all)
  }
})

test("a payment number finds its order, but not another company's; staff without the tab find none", async () => {
  // Worlds of the same last digit start alike.
  const world = createWorld('13800000002', 'public')
  const paidTo = (merchantId: number) =>
    world && ordersOf(world).findLast((order) => order.merchantId === merchantId && order.paidAmount > 0)
  const find = (merchantId: number) => ask('orderComponent', { orderQueryKey: paidTo(merchantId)?.orderPayIds[0] })
  expect((await find(1220)).data).toEqual([{ orderId: paidTo(1220)?.orderId }])
  expect((await find(710)).data).toEqual([])

  const askAsStaff = await signIn('13800000003', '20', '2030')
  expect(await askAsStaff('findAppSaleOrderPage')).toMatchObject({ code: 403 })
})
