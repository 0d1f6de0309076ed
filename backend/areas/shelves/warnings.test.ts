/*
 * Checks through the routes that a head office can set both kinds of warning, and that the
 * cabinets counted for an expiry warning follow its range.
 */
import { expect, test } from 'vitest'
import type { ExpiryWarningDoor } from '../../../src/api/shelves/deadlineWarning'
import { apiConfig } from '../../http'
import { signIn } from '../../testing'

const { app } = apiConfig

test('a head office warns of goods at the doors of several merchants', async () => {
  const { post } = await signIn('13800000002', 1200)
  const { data: doors }: { data: ExpiryWarningDoor[] } = await post(`${app}/companyMachineSku/getAllMachineList`)
  // The first and the last door stand for two cabinets, which the count of 2 below depends on. The
  // list gives no sourceType, so it is added here.
  const merchantMachineSkuList = [doors[0], doors.at(-1)].map((door) => ({ ...door, sourceType: 'ADVENT' }))
  const warning = { adventDay: 3, expireTimeText: '2099-01-01' }
  const added = await post(`${app}/adventSku/insertBatchMerchantAdventSkuConfig`, [
    { ...warning, skuId: 1001, warnMachineType: 'PART', merchantMachineSkuList },
    { ...warning, skuId: 1002, warnMachineType: 'ALL', merchantMachineSkuList: [] },
  ])
  // The newest warning comes first: the one for all doors was sent second, so it heads the page
  // and counts every cabinet listed above.
  const { data } = await post(`${app}/adventSku/page`, { pageNum: 1, pageSize: 2 })
  const cabinets = new Set(doors.map(({ machineId }) => machineId)).size
  expect([added.message, ...data.records]).toMatchObject([
    '操作成功',
    { warnMachineNum: cabinets },
    { warnMachineNum: 2 },
  ])
  expect(await post(`${app}/hotSku/batchInsertHotSku`, [{ skuId: 1001, warnStock: 5 }])).toMatchObject({ data: true })
})
