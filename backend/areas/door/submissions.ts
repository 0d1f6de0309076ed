/*
 * Takes in the finished work of a door job and books it. The handlers match a submission to the
 * caller's open job, turn its entries into goods changes, and pass them to finish, which checks
 * photos, calls changeDoorGoods and then closes the job. A refill's entries are read as quantities
 * moved or as final stocks, depending on the operator's settings, and its door's picking list is
 * removed at the end. A closed job can't be found again, so sending the same work twice ends in a
 * refusal.
 */
import type { Context } from 'hono'
import type { DoorRef } from '../../../src/api/cabinets/cabinet'
import type { InventoryCount, JobId, Place, TallySkuChange, TallySubmission } from '../../../src/api/door/replenishment'
import { doorOf } from '../../cabinetAccess'
import { apiConfig, area, type Caller, caller, done, type Env, Refusal } from '../../http'
import type { Door } from '../../records/cabinets'
import { changeDoorGoods, type GoodsChange } from '../../records/ledger'
import { operationOf } from '../../records/organizations'
import { pickingListsOf } from '../../records/pickingLists'
import { settingsAt } from '../cabinets/settings'
import { pendingOrders } from './jobs'
import { closeJob, jobById, type OpenJob } from './openJobs'

const KINDS = { DISTRIBUTION: 'DISTRIBUTION', ALL: 'TALLY', INVENTORY: 'INVENTORY' } as const

function submittedJob(who: Caller, tallyingType: OpenJob['tallyingType'], id: unknown, ref: DoorRef) {
  const job = jobById(who, id)
  const { cabinet, door } = doorOf(who, ref)
  // A correction's job has no door, so the submitted one is compared with itself and passes. A
  // scanned job must come back for the door it was opened at.
  if (job.tallyingType !== tallyingType || job.cabinet !== cabinet || (job.door ?? door) !== door)
    throw new Refusal(400, '提交的内容与本次作业不符')
  return { job, door }
}

function finish(who: Caller, job: OpenJob, door: Door, changes: GoodsChange[], address?: string) {
  const { cabinet, tallyingType, startTime, photos } = job
  const isCount = tallyingType === 'INVENTORY'
  const { inventoryPhoto, inventoryBeforePhoto, tallyPhoto } = settingsAt(who.world, cabinet, door)
  // A count may owe the photo of the count itself. A refill may owe two: one from before the work
  // and one of the result.
  const due = { INVENTORY: isCount ? inventoryPhoto : inventoryBeforePhoto, DISTRIBUTION: !isCount && tallyPhoto }
  for (const step of ['INVENTORY', 'DISTRIBUTION'] as const) {
    // A due step needs both its accepted photo and the address. A correction has no door in its
    // job and owes neither.
    if (job.door && due[step] && !(photos[step] && address)) throw new Refusal(400, '请上传照片和定位')
  }
  changeDoorGoods(who, { cabinet, door }, changes, {
    kind: KINDS[tallyingType],
    inventoryType: isCount ? (job.door ? 'SCAN_INVENTORY' : 'LONG_INVENTORY') : undefined,
    startTime,
    address: address || undefined,
    pictures: Object.values(photos),
    pendingOrderIds: pendingOrders(who, cabinet, door).map(({ orderId }) => orderId),
  })
  // Closed last, so that if changeDoorGoods throws, the job stays open and can be submitted again.
  closeJob(who, job)
}

const shelved = (door: Door, skuId: number) => door.shelf.find(({ goods }) => goods.skuId === skuId)

/** What went in, then what came out, then what goes off shelf. */
function quantityChanges(door: Door, entries: TallySkuChange[]): GoodsChange[] {
  // These entries drop out before the shelf check, so goods already off shelf can be deleted from
  // a submission instead of blocking it.
  const kept = entries.filter(({ operateSkuType }) => operateSkuType !== 'DEL_SKU')
  const moves = kept.map(({ skuId, skuName, operateType, finalReplenish, skuIsDown }) => {
    const stock = shelved(door, skuId)?.stock
    if (stock === undefined) throw new Refusal(400, `${skuName}已下架，请先删除`)
    // The negated form also refuses undefined and NaN, which a plain check for less than 0 would
    // let through.
    if (!(finalReplenish >= 0)) throw new Refusal(400, '商品数量不正确')
    if (operateType === 'REPLENISHMENT') return { skuId, added: finalReplenish }
    if (operateType !== 'REMOVE_SKU') throw new Refusal(400, '操作类型不正确')
    if (finalReplenish > stock && !skuIsDown) throw new Refusal(400, `${skuName}的撤回数量大于库存`)
    // Goods going off shelf may name more than the stock, and the cap brings that down: 8 from a
    // stock of 5 gives -5. A negative stock counts as 0.
    return { skuId, added: -Math.min(finalReplenish, Math.max(stock, 0)) }
  })
  // Sorting from high to low puts additions first: -2, 3 and 5 become 5, 3 and -2.
  return [
    ...moves.sort((a, b) => b.added - a.added).map((move) => ({ type: 'DISTRIBUTION' as const, ...move })),
    ...kept.filter(({ skuIsDown }) => skuIsDown === 1).map(({ skuId }) => ({ type: 'SOLD_OUT' as const, skuId })),
  ]
}

/** Such a list can't drop a line, so goods that went off shelf meanwhile are passed over. */
const finalStockChanges = (door: Door, entries: TallySkuChange[], isTally: boolean) =>
  entries
    .filter(({ skuId }) => shelved(door, skuId))
    .flatMap(({ skuId, finalReplenish, machineSkuInventoryFinalStock }): GoodsChange[] => [
      ...(isTally ? [{ type: 'INVENTORY' as const, skuId, stock: Number(machineSkuInventoryFinalStock) }] : []),
      { type: 'DISTRIBUTION', skuId, stock: finalReplenish },
    ])

async function refill(c: Context<Env>, tallyingType: 'DISTRIBUTION' | 'ALL') {
  const who = caller(c, 'scan_code_replenish')
  const body = await c.req.json<TallySubmission & { inventoryId?: JobId }>()
  const { job, door } = submittedJob(who, tallyingType, body.replenishmentId, body)
  const isTally = tallyingType === 'ALL'
  // The replenishmentId has already led to the job; this makes sure that the inventoryId belongs
  // to the same one.
  if (isTally && !job.ids.includes(Number(body.inventoryId))) throw new Refusal(400, '盘点单不存在')

  const { replenishmentType } = operationOf(who.world, job.cabinet.organizationId).settings
  const lists = pickingListsOf(who.world)
  // With replenishmentType 2, finalReplenish is the stock to end with, otherwise the quantity
  // moved. For a stock of 7, a refill entry of 3 means 3 in the first case and 10 in the second.
  const changes =
    replenishmentType === 2 ? finalStockChanges(door, body.skus, isTally) : quantityChanges(door, body.skus)
  const withPlan = changes.map((change) => {
    if (change.type !== 'DISTRIBUTION') return change
    // Goods outside the picking list, or a door without one, get undefined for both figures.
    const { suggested, confirmed } = lists.get(door)?.lines.find(({ goods }) => goods.skuId === change.skuId) ?? {}
    return { ...change, suggested, confirmed }
  })
  finish(who, job, door, withPlan, body.address)
  // Dropped after finish, so a refused submission keeps the plan for the next try.
  lists.delete(door)
  return done(c)
}

export const calls = area()
  .basePath(apiConfig.app)

  .post('/replenishmentSkuApp/addReplenishmentDetailSkuApp', (c) => refill(c, 'DISTRIBUTION'))
  .post('/inventoryReplenishmentSkuApp/submitInventoryReplenishment', (c) => refill(c, 'ALL'))

  .post('/inventoryApp/uploadInventoryPictures', async (c) => {
    const who = caller(c)
    const body = await c.req.json<InventoryCount & Place>()
    const { job, door } = submittedJob(who, 'INVENTORY', body.inventoryId, body)
    // Goods no longer on the shelf are passed over; for the rest, skuNum is the new stock and not
    // a difference.
    const counts = body.onLineSku.filter(({ skuId }) => shelved(door, skuId))
    const changes = counts.map(({ skuId, skuNum }) => ({ type: 'INVENTORY' as const, skuId, stock: skuNum }))
    finish(who, job, door, changes, body.address)
    return done(c)
  })
