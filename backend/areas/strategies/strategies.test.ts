/*
 * Checks the messages with which the strategy calls answer a change, mostly refusals, and how long
 * an edit lock holds. The table posts each body as the top organization's user and compares the
 * message alone; the lock test moves a fake clock instead of waiting.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { apiConfig } from '../../http'
import { signIn } from '../../testing'
import { goodsOf } from '../goods/rows'

const { app } = apiConfig
/**
 * name and policyName must be equal, as must type and policyType below, or the request is refused
 * before the rule that a row is meant to reach.
 */
const baseInfo = { name: '限价', policyName: '限价', remark: '饮料', skuType: 'BARCODE', timeType: 'LONG_TIME' }
const price = { ...baseInfo, type: 'SKU_PRICE', policyType: 'SKU_PRICE' }
/**
 * The unused limits are sent as 0 because a rule is refused unless all three amounts are valid.
 */
const rule = (skuId: number) => ({
  barcode: goodsOf(skuId).barcode,
  policyDetailType: 'FIXED_PRICE',
  fixPrice: '3.00',
  minPrice: 0,
  maxPrice: 0,
})
const brand = (brandId: number, brandNum: number) => ({ skuPolicyId: 1, brandList: [{ brandId, brandNum }] })
const fromNow = { createStartTime: Date.now(), createEndTime: '2177424000000' }

// Runs after a failed test too, so the fake clock does not leak into the next one.
afterEach(() => void vi.useRealTimers())

// The top organization has the strategies 1 (brands: 5 slots), 2 (prices) and 7 (terminated); 3 is another company's.
test.each([
  ['/policy/updateBaseInfo', { ...price, skuPolicyId: 99 }, '策略不存在'],
  ['/policy/updateBaseInfo', { ...price, skuPolicyId: 3 }, '策略不存在'],
  ['/policy/updateBaseInfo', { ...price, skuPolicyId: 1 }, '策略类型不正确'],
  ['/policy/updateBaseInfo', { ...price, skuPolicyId: 7, status: 'POLICY_NOW' }, '策略已结束，不能修改'],
  ['/policy/updateBaseInfo', { ...price, skuPolicyId: 2, timeType: 'CUSTOM_TIME' }, '时效期限不正确'],
  ['/policySku/add', { ...rule(1001), skuPolicyId: 2 }, '该商品条码已有条目'],
  ['/policySku/update', { ...rule(1002), skuPolicyId: 2 }, '该商品条码没有条目'],
  ['/policyBrand/add', brand(1, 1), '该品牌已有预留位'],
  ['/policyBrand/add', brand(2, 46), '预留位不足'],
  ['/policyBrand/add', brand(2, 45), '操作成功'],
  ['/policyExt/add', { ...rule(1004), ...fromNow, machineCode: 'QM1211007' }, '该货柜的此商品在该时段已有白名单'],
  ['/policyExt/add', { ...rule(1004), ...fromNow, machineCode: 'QM1211' }, '货柜不存在'],
  ['/policyExt/delBatch', { batchIds: [] }, '请选择要删除的白名单'],
])('%s, case %#', async (path, body, message) => {
  const { post } = await signIn('13800000002', 1200)
  expect((await post(app + path, body)).message).toBe(message)
})

test('a lock lapses 15 seconds after its last keep-alive', async () => {
  // Only Date is replaced; real timers go on running for the requests.
  vi.useFakeTimers({ toFake: ['Date'] })
  const { get } = await signIn('13800000002', 1200)
  // The steps add up, so the two questions below come 14 and 16 seconds after the keep-alive. The
  // second answer is null, which also shows that asking does not prolong the lock.
  const editorAfter = async (seconds: number) => {
    vi.setSystemTime(Date.now() + seconds * 1000)
    return (await get(`${app}/policy/isMutex?skuPolicyId=1`)).data
  }
  await get(`${app}/policy/keepAlive?skuPolicyId=1`)
  expect([await editorAfter(14), await editorAfter(2)]).toEqual(['13800000002', null])
})
