/*
 * Exercises applying goods templates to doors through the HTTP routes, then looks at the door
 * objects behind them. Each test signs in through merchant, whose helpers fill in a full request
 * and let a test override parts of it. Expectations cover the shelf, the threshold and the list of
 * doors that belong to a template.
 */
import { expect, test } from 'vitest'
import { doorOf } from '../../cabinetAccess'
import { apiConfig } from '../../http'
import { yuan } from '../../records/goods'
import { signIn } from '../../testing'

const { app } = apiConfig
const [OFFICE, FESTIVAL] = ['1', '2']
const EVERYTHING = { stockThreshold: true, price: true, capacity: true }

const at = (nth: number, doorNum = 'DEFAULT_DOOR') => ({ machineId: 2000000 + nth, doorNum })

async function merchant() {
  const { who, get, post } = await signIn('13800000001', 2000)
  // Version 1 is the default, which fits a template whose goods have not been saved since it was
  // created; later fields override it.
  const request = (templateId: string, machineList: object[], more = {}) => ({
    ...EVERYTHING,
    templateId,
    version: 1,
    machineList,
    ...more,
  })
  return {
    door: (place: ReturnType<typeof at>) => doorOf(who, place).door,
    post,
    apply: (...args: Parameters<typeof request>) =>
      post(`${app}/onsellTemplate/applySkuTemplateToMachine`, request(...args)),
    check: (...args: Parameters<typeof request>) =>
      post(`${app}/strategySkuApp/changeOnLineSkuCheckAppV2`, { ...request(...args), changeType: 'TEMPLATE' }),
    // Rows are shortened to the last two characters of the cabinet's code and the door's position,
    // so "01/2" is the second door of cabinet 01.
    appliedTo: async (templateId: string) =>
      (await get(`${app}/machineSkuTemplate/getMachineOnsellTemplatePage?templateId=${templateId}`)).data.records.map(
        (row: { machineCode: string; doorsNum: number }) => `${row.machineCode.slice(-2)}/${row.doorsNum}`,
      ),
  }
}

test.each([true, false])('a door takes the goods; its own terms are replaced: %s', async (replaces) => {
  const { door, post, apply } = await merchant()
  const own = door(at(2))
  const kept = own.shelf.find(({ goods }) => goods.skuId > 1020)
  if (!kept) throw new Error('the door sells drinks only')
  // The second item must be new to the door, so 1018 steps in when 1017 is already sold there.
  const fresh = own.shelf.some(({ goods }) => goods.skuId === 1017) ? 1018 : 1017
  const { templateId } = (await post(`${app}/onsellTemplate/createTemplate`, { templateName: '两样' })).data
  const terms = { skuType: 'ADD_TEMPLATE_SKU', skuGroupId: kept.skuGroupId, price: 99, capacity: 3, stockThreshold: 45 }
  const addSkuList = [kept.goods.skuId, fresh].map((skuId) => ({ skuId, ...terms }))
  await post(`${app}/onsellTemplate/saveOrUpdateTemplateSku`, { templateId, addSkuList })

  const scope = { stockThreshold: replaces, price: replaces, capacity: replaces }
  // Saving the goods raised the version from 1 to 2, so the default request is out of date and
  // must be refused first.
  expect((await apply(templateId, [at(2)], scope)).message).toBe('商品模版已被修改，请刷新后重试')
  expect((await apply(templateId, [at(2)], { ...scope, version: 2 })).code).toBe(200)
  // An item already on the shelf keeps its stock, and its own price and capacity unless the scope
  // replaces them. The new item takes 99 and 3 either way, as it has no terms of its own, and
  // starts with no stock.
  expect(own.shelf.map(({ goods, price, capacity, stock }) => [goods.skuId, yuan(price), capacity, stock])).toEqual([
    [kept.goods.skuId, replaces ? 99 : yuan(kept.price), replaces ? 3 : kept.capacity, kept.stock],
    [fresh, 99, 3, 0],
  ])
  expect(own.skuThreshold).toBe(replaces ? 45 : 30)
})

test('the job passes over a door that refuses, and a door belongs to the template last applied', async () => {
  const { door, post, apply, appliedTo } = await merchant()
  const jammed = at(15, 'RIGHT_DOOR')
  const before = door(jammed).shelf
  await post(`${app}/onsellTemplate/copyTemplateSkuInfoByTemplateId`, { templateId: OFFICE, templateName: '副本' })

  // The copy is addressed as template 4, so this relies on the id it is given. Alone, the jammed
  // door makes the whole request fail; beside a good door it is skipped.
  expect((await apply('4', [jammed])).message).toBe('柜门状态异常，暂不能修改在售商品')
  expect((await apply('4', [jammed, at(1)])).code).toBe(200)
  // toBe compares identity: the shelf array must not even have been replaced by an equal one.
  expect(door(jammed).shelf).toBe(before)
  expect([await appliedTo('4'), await appliedTo(OFFICE)]).toEqual([['01/1'], ['01/2']])
})

test('only the goods that stay count against a brand reserve, and a failing template changes nothing', async () => {
  const { door, apply, check } = await merchant()
  const doors = ['DEFAULT_DOOR', 'RIGHT_DOOR', 'THIRD_DOOR'].map((doorNum) => at(3, doorNum))
  expect((await check(OFFICE, doors)).data).toEqual({ success: true })

  const before = door(at(3)).shelf
  // toMatchObject ignores extra fields in objects but not extra items in arrays, so each list must
  // hold exactly one finding.
  expect((await check(FESTIVAL, [at(3), at(11)])).data).toMatchObject({
    checkSkuBrandBOList: [{ machineCode: 'QM2000003' }],
    checkSkuPriceBOList: [{ skuId: 1001 }],
    checkValidSkuList: [{ skuId: 1032 }],
    checkSaleableList: [{ machineCode: 'QM2000011' }],
  })
  expect((await apply(FESTIVAL, [at(3)])).code).toBe(400)
  expect(door(at(3)).shelf).toBe(before)
})
