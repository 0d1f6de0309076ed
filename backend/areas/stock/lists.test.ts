/*
 * Checks what a door's plan suggests under three combinations of settings, and that generating
 * picking lists by request is all or nothing. The first test changes door goods directly and reads
 * the plan; the second posts ids and compares the number of lists in the world before and after.
 */
import { expect, test } from 'vitest'
import { doorOf } from '../../cabinetAccess'
import { apiConfig } from '../../http'
import { changeDoorGoods } from '../../records/ledger'
import { operationOf } from '../../records/organizations'
import { pickingListsOf } from '../../records/pickingLists'
import { signIn } from '../../testing'
import { planAt } from './plans'

const { app } = apiConfig

// The last column follows from the steps below. Capacity 103 less the remaining 97 gives 6; the
// goods' own sales since their refill are 2 + 1 = 3; since the cabinet's latest refill, which was
// of other goods, only 1 was sold.
test.each([
  ['capacity', 1, 1, 6],
  ["each goods' sales", 2, 1, 3],
  ["the cabinet's sales", 2, 2, 1],
] as const)('a suggestion by %s', async (_, tallyType, merchantSellComputeRule, suggested) => {
  const { who } = await signIn('13800000001', 2000)
  Object.assign(operationOf(who.world, 2000).settings, { tallyType, merchantSellComputeRule })
  const at = doorOf(who, { machineId: 2000004, doorNum: 'DEFAULT_DOOR' })
  const [skuId = 0, other = 0] = at.door.shelf.map(({ goods }) => goods.skuId)
  const refill = { kind: 'DISTRIBUTION' } as const
  changeDoorGoods(who, at, [{ type: 'UPDATE', skuId, capacity: 103 }])
  changeDoorGoods(who, at, [{ type: 'DISTRIBUTION', skuId, stock: 100 }], refill)
  changeDoorGoods(who, at, [{ type: 'SALE', skuId, count: 2 }])
  changeDoorGoods(who, at, [{ type: 'DISTRIBUTION', skuId: other, added: 1 }], refill)
  // Lets the clock move on, so that the last sale is later than the second refill.
  await new Promise((resolve) => setTimeout(resolve, 2))
  changeDoorGoods(who, at, [{ type: 'SALE', skuId, count: 1 }])
  expect(planAt(who.world, at).lines.find(({ goods }) => goods.skuId === skuId)).toMatchObject({ suggested })
})

test("a batch is generated whole or not at all, and never for another's or an empty door", async () => {
  const { who, post } = await signIn('13800000002', 1211)
  const before = pickingListsOf(who.world).size
  const [suggested, generated, foreign, empty] = [12110011, 12110021, 12200011, 12110081]
  const generate = async (...replenishmentIds: number[]) =>
    (
      await post(`${app}/replenishmentSkuApp/oneKeyGenerationReplenishmentApp`, {
        replenishmentIds,
        saveOrLock: 'SAVE',
      })
    ).code
  // The acceptable id comes first, so a loop that stored lists while still checking would leave
  // one behind.
  for (const refused of [generated, foreign, empty, 0]) expect(await generate(suggested, refused)).toBe(400)
  expect(pickingListsOf(who.world).size).toBe(before)
  expect([await generate(suggested), pickingListsOf(who.world).size]).toEqual([200, before + 1])
})
