/*
 * Runs shelf changes through the HTTP calls and compares what the checks say with what a
 * submission does. The helper signs in, picks one cabinet door and hands back functions that build
 * a change, ask for its check and submit it. Tests that need a special state alter the strategies
 * or libraries of the signed-in world directly, after signing in and before asking.
 */
import { expect, test } from 'vitest'
import { doorOf } from '../../cabinetAccess'
import { apiConfig } from '../../http'
import { allGoods } from '../../records/goods'
import { librariesOf } from '../../records/libraries'
import { exclusivePairs } from '../../records/shelfRules'
import { strategiesOf } from '../../records/strategies'
import { signIn } from '../../testing'

const { app } = apiConfig
const DEFAULT_LIBRARY = 200001

/** A door of the merchant with one goods put on sale, or several, checked in both forms and then submitted. */
async function at(nth: number, doorNum = 'DEFAULT_DOOR') {
  // The number gives both names of the cabinet: 7 becomes machineId 2000007 and machineCode
  // QM2000007.
  const { who, post } = await signIn('13800000001', 2000)
  const place = { machineId: 2000000 + nth, machineCode: `QM${2000000 + nth}`, doorNum }
  const change = (skuIds: number[], price: number, type = 'PUT_AWAY') => ({
    ...place,
    onSkuInfoBoList: skuIds.map((skuId) => ({ type, skuId, skuGroupId: DEFAULT_LIBRARY, price, capacity: 5 })),
  })
  // The form is the tail of the path, 'App', 'AppNew' or 'AppV2'. The body is spread last, so a
  // request for a template can replace the default changeType.
  const ask = async (form: string, body: object) =>
    (await post(`${app}/strategySkuApp/changeOnLineSkuCheck${form}`, { changeType: 'ON_LINE_SKU', ...body })).data
  const submit = (body: object) => post(`${app}/onLineSkuApp/onLineSkuChangeApp`, body)
  return { who, post, place, door: doorOf(who, place).door, change, ask, submit }
}

// The columns are cabinet, goods, price in yuan and the expected words, which are undefined where
// the price is allowed. The rows sit on both sides of a limit: 4 passes for goods 1004 at cabinet
// 1 and 4.01 does not.
test.each([
  [1, 1001, 2, undefined],
  [1, 1001, 2.01, '售价须为2.00元'],
  [1, 1004, 2.5, undefined],
  [1, 1004, 4, undefined],
  [1, 1004, 4.01, '售价须在2.50～4.00元之间'],
  [1, 1008, 9999, undefined],
  [1, 1008, 3.99, '售价不得低于4.00元'],
  // Cabinet 7 has an entry of the white list for the cola, and a lapsed one for the water.
  [7, 1004, 6, undefined],
  [7, 1004, 2.5, '售价须在3.00～6.00元之间'],
  [7, 1001, 3, '售价须为2.00元'],
])('at cabinet %i, goods %i for %d: %s', async (nth, skuId, price, words) => {
  const { change, ask } = await at(nth)
  const body = change([skuId], price)
  const result = await ask('AppNew', body)
  // An allowed price leaves the list out of the result, so detail is undefined and matches the
  // undefined words.
  const detail = result.checkSkuPriceBOList?.[0].checkSkuPolicyDetailVOList[0]
  expect([result.success, detail?.skuPrice]).toEqual([!words, words])
  // Among the words of the table, 6.00 occurs just in the row where the white list sets the price,
  // so it tells when whitePrice must be filled.
  expect(!!detail?.whitePrice).toBe(!!words?.includes('6.00'))
  // The short form must name the same strategy as the detailed one, or nothing when the price is
  // allowed.
  expect((await ask('App', body)).map((each: { skuStrategyId: number }) => each.skuStrategyId)).toEqual(
    detail ? [detail.skuPolicyId] : [],
  )
})

test.each([
  ['terminated', { isTerminated: true }],
  ['not begun', { period: { validTime: Date.now() + 60_000, invalidTime: Date.now() + 120_000 } }],
  ['over', { period: { validTime: 0, invalidTime: Date.now() - 1 } }],
  ['for other cabinets', { scopeType: 'SCOPE_MACHINE', machineIds: [2000002] }],
])('a strategy that is %s binds nothing', async (_, fields) => {
  // Cabinet 1 has machineId 2000001, so the last row, with a scope of 2000002 alone, does not
  // cover it.
  const { who, change, ask } = await at(1)
  // The second strategy holds the fixed price of 2.00 for goods 1001, which 9 would break if the
  // strategy were in force.
  Object.assign(strategiesOf(who.world)[1] ?? {}, fields)
  expect(await ask('AppNew', change([1001], 9))).toEqual({ success: true })
})

test('other brands may fill all places but the reserved ones', async () => {
  const { door, change, ask, submit } = await at(3)
  const isOther = ({ skuBrand }: { skuBrand: string }) => !['云涧', '半山叶'].includes(skuBrand)
  const sold = door.shelf.map(({ goods }) => goods)
  // What is left of 20 places after the 5 reserved ones and the other brands' goods already on
  // sale. With 3 of those on the shelf, room is 12: a 13th is refused and 12 pass.
  const room = 20 - 5 - sold.filter(isOther).length
  const ids = sold.map(({ skuId }) => skuId)
  // Goods that exclude one already picked are passed over, because the submission would then fail
  // for that reason instead. The list grows as it goes, so each candidate is held against those
  // picked before it.
  for (const { skuId } of allGoods.filter(isOther))
    if (!ids.includes(skuId) && exclusivePairs([...ids, skuId]).length === 0) ids.push(skuId)
  // Starts after the goods already on sale, so that the change holds new ones only.
  const more = (count: number) => change(ids.slice(sold.length, sold.length + count), 3)

  expect((await ask('AppNew', more(room + 1))).checkSkuBrandBOList).toMatchObject([
    { skuPolicyId: 1, isSuccess: false },
  ])
  expect((await submit(more(room + 1))).message).toBe('不符合商品运营策略')
  expect((await submit(more(room))).code).toBe(200)
  // The refused submission before it must not have added anything, or the length would be greater.
  expect(door.shelf).toHaveLength(sold.length + room)
})

test('a submission that skips its checks is refused, and changes nothing', async () => {
  const { door, change, submit } = await at(8)
  expect((await submit(change([1004, 1005], 3))).message).toBe('存在互斥商品')
  // One bad price refuses the whole change: 1001 breaks its fixed price, and 1006 must not reach
  // the shelf either.
  expect((await submit(change([1006, 1001], 3))).message).toBe('不符合商品运营策略')
  expect((await submit(change([1006], 3, 'UPDATE'))).message).toBe('商品未在该柜门上架')
  expect(door.shelf).toEqual([])
})

test('a template is judged by the same rules, door by door', async () => {
  const { who, post, place, ask } = await at(8)
  const { templateId } = (await post(`${app}/onsellTemplate/createTemplate`, { templateName: '饮品' })).data
  const row = (skuId: number, skuGroupId: number) => ({ skuType: 'ADD_TEMPLATE_SKU', skuId, skuGroupId, price: 9 })
  // The drinks library has no crisps, and the cabinet's own library has lost the orange juice.
  const addSkuList = [row(1001, DEFAULT_LIBRARY), row(1019, DEFAULT_LIBRARY + 1), row(1012, DEFAULT_LIBRARY + 1)]
  await post(`${app}/onsellTemplate/saveOrUpdateTemplateSku`, { templateId, addSkuList })
  // Taken out of the library only after the template was saved, so that the template still holds
  // goods that the cabinet may no longer sell.
  const own = librariesOf(who.world).find(({ skuGroupId }) => skuGroupId === DEFAULT_LIBRARY)
  if (own) own.goods = own.goods.filter(({ goods }) => goods.skuId !== 1012)

  const machineList = [place, { ...place, machineId: 2000012 }]
  const request = { changeType: 'TEMPLATE', templateId, version: 2, machineList, price: true }
  // The empty objects match whatever stands there and only fix the number of rows: goods 1001
  // breaks its price at both doors, while the crisps are reported once, without a door.
  expect(await ask('AppV2', request)).toMatchObject({
    success: false,
    checkSkuPriceBOList: [{ skuId: 1001, checkSkuPolicyDetailVOList: [{ machineCode: 'QM2000008' }, {}] }],
    checkValidSkuList: [{ skuId: 1019 }],
    checkSaleableList: [{ machineCode: 'QM2000008', skuDetails: [{ skuId: 1012 }] }, { machineCode: 'QM2000012' }],
  })
  expect(await ask('App', request)).toEqual([{ isSuccess: false, skuStrategyId: 2, strategyType: 'SKU_PRICE' }])
  // The same request with the template's earlier version gets no result to judge by.
  expect(await ask('AppV2', { ...request, version: 1 })).toBeFalsy()
})
