/*
 * Checks the life of a door job through the HTTP routes: who may scan a door while a job is open,
 * what blocks a correction, and what a submission changes or refuses. The verify helper plays the
 * scan that opens a job, and the data it returns goes back with later calls to name the job and
 * its door.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { doorOf } from '../../cabinetAccess'
import { apiConfig } from '../../http'
import { addAccount } from '../../records/accounts'
import { ledgerAt } from '../../records/ledger'
import { signIn } from '../../testing'
import type { Logins } from '../../world'

const { app } = apiConfig
type Session = Awaited<ReturnType<typeof signIn>>

const verify = ({ get }: Session, type: string, code: string, query = '') =>
  get(`${app}/inventoryReplenishmentSkuApp/verifyByShoppingCode/${type}/${code}${query}`)

// Puts the clock back even when a test fails halfway, so a faked date can't leak into the next
// one.
afterEach(() => vi.useRealTimers())

test('an unfinished job is told to its owner once after each resumption, and keeps others away for 30 minutes', async () => {
  const logins: Logins = new Map()
  const owner = await signIn('13800000001', 2000, { logins })
  const { world, organization, account } = owner.who
  // The colleague gets the owner's roles, so the refusals below come from the open job and not
  // from a missing right.
  addAccount(world, organization, { mobile: '13900000001', nickName: '同事', roleIds: account.roleIds })
  const other = await signIn('13900000001', 2000, { logins })
  const scan = async (session: Session) => (await verify(session, 'DISTRIBUTION', 'QM2000004')).code

  expect([await scan(owner), await scan(other), await scan(owner)]).toEqual([200, 1301, 1301])
  // Loading the goods clears isGivenUp. So the owner is told once more with 1301, the next scan
  // replaces the job and gives 200, and the colleague then meets that new job.
  await owner.get(`${app}/inventoryReplenishmentSkuApp/getSkuList/2000/2000004/DEFAULT_DOOR`)
  expect([await scan(owner), await scan(owner), await scan(other)]).toEqual([1301, 200, 1301])
  // A job is held while its age is under 30 minutes, so at exactly 30 the colleague may take the
  // door.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 30 * 60_000 })
  expect(await scan(await signIn('13900000001', 2000, { logins }))).toBe(200)
})

test('a scanned stock-taking blocks a correction from afar until it is discarded', async () => {
  const session = await signIn('13800000001', 2000)
  const correct = async () => (await verify(session, 'INVENTORY', 'QM2000004', '?inventoryType=LONG_INVENTORY')).code
  const { data } = await verify(session, 'INVENTORY', 'QM2000004')
  expect(await correct()).toBe(132015)
  await session.get(`${app}/inventoryApp/cleanInventory/${data.inventoryId}`)
  // Two corrections in a row succeed because their jobs carry no door and so don't block each
  // other.
  expect([await correct(), await correct()]).toEqual([200, 200])
})

test('a distribution is carried out whole or not at all, once, and written to the ledger', async () => {
  const session = await signIn('13800000001', 2000)
  const { data } = await verify(session, 'DISTRIBUTION', 'QM2000004')
  const { door } = doorOf(session.who, data)
  // The slice copies the array but not its lines, so the differences below need the ledger to
  // replace a changed line and leave the old object as it was.
  const before = door.shelf.slice(0, 4)
  const entry = (index: number, operateType: string, finalReplenish: number, more = {}) => ({
    skuId: before[index]?.goods.skuId,
    operateSkuType: 'ADD_SKU',
    operateType,
    finalReplenish,
    ...more,
  })
  const submit = async (...skus: object[]) =>
    (await session.post(`${app}/replenishmentSkuApp/addReplenishmentDetailSkuApp`, { ...data, skus })).code
  const entries = [
    entry(0, 'REPLENISHMENT', 3),
    entry(1, 'REMOVE_SKU', 2),
    entry(2, 'REPLENISHMENT', 5, { operateSkuType: 'DEL_SKU' }),
    entry(3, 'REMOVE_SKU', 1, { skuIsDown: 1 }),
  ]

  // The first entry is valid by itself. That its stock ends up 3 higher and not 6 shows that this
  // refused submission changed nothing.
  expect(await submit(entry(0, 'REPLENISHMENT', 3), entry(1, 'REMOVE_SKU', 99))).toBe(400)
  expect([await submit(...entries), await submit(...entries)]).toEqual([200, 41022])
  const moved = before.map(({ goods, stock }) => {
    const after = door.shelf.find((each) => each.goods === goods)
    return after && after.stock - stock
  })
  // The DEL_SKU entry is skipped and leaves its stock alone, while the goods marked skuIsDown are
  // gone from the shelf and give undefined.
  expect(moved).toEqual([3, -2, 0, undefined])
  expect(ledgerAt(session.who.world, door).jobs[0]).toMatchObject({ kind: 'DISTRIBUTION', pictures: [] })
})

test('a job that owes a photo is not taken without one', async () => {
  const session = await signIn('13800000002', 1220)
  const { data } = await verify(session, 'INVENTORY', 'QM1220004')
  const reply = await session.post(`${app}/inventoryApp/uploadInventoryPictures`, { ...data, onLineSku: [] })
  expect(reply.message).toBe('请上传照片和定位')
})
