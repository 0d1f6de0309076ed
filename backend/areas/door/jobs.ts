/*
 * Carries a job at a cabinet door from the scanned code up to its submission, and lets it be
 * discarded. Scanning resolves the code to a door, checks rights and settings, and opens the job.
 * The job's id then goes with the calls that fetch upload credentials, attach photos or discard
 * it, while the door-opening calls find it by its door and issue a further id. A cabinet must be
 * activated first, because scanning and door opening refuse an inactive one.
 */
import type { Context } from 'hono'
import type { Attachment, JobId, PickingListState, ShoppingCodeVerifyResult } from '../../../src/api/door/replenishment'
import type { OssUploadCredential } from '../../../src/utils/upload/form'
import { asMerchant, doorOf } from '../../cabinetAccess'
import { apiConfig, area, type Caller, caller, done, type Env, localUrl, ok, Refusal } from '../../http'
import { type Cabinet, type Door, findCabinet, visibleCabinets } from '../../records/cabinets'
import { hasOpenAnomaly, ordersOf } from '../../records/orders'
import { operationOf } from '../../records/organizations'
import { offShelfGoods, pickingListsOf } from '../../records/pickingLists'
import { sendToDoor } from '../cabinets/commands'
import { settingsAt } from '../cabinets/settings'
import { issueCredential, storedPath } from '../uploads/bucket'
import { closeJob, giveNewId, jobAtDoor, jobById, openJob } from './openJobs'

/** A stamped picture of fewer bytes shows next to nothing. */
const SMALLEST_PHOTO = 4000

export const worker = (c: Context<Env>) => caller(c, 'scan_code_replenish', 'scan_code_inventory')

const doorsOf = (cabinet: Cabinet) => cabinet.companyMachineStatusVOList

/**
 * Takes a cabinet's code or a door's own. A door's code settles the door and overrides doorNum;
 * otherwise doorNum decides, or DEFAULT_DOOR if it is left out.
 */
function doorByCode(who: Caller, code?: string, doorNum = 'DEFAULT_DOOR') {
  const cabinet = findCabinet(who, code)
  if (!cabinet) throw new Refusal(400, '货柜不存在')
  const named = doorsOf(cabinet).find(({ qrcode }) => qrcode === code)
  return doorOf(who, { machineId: cabinet.machineId, doorNum: named?.doorNum ?? doorNum })
}

function mustBeActive(cabinet: Cabinet) {
  if (cabinet.operaStatus === 'NOT_ACTIVE') throw new Refusal(132007, '货柜未激活')
}

/**
 * Here saveLock tells three cases apart: undefined without a list, 'save' for a list without a
 * lockTime, and 'lock' for one that has it.
 */
function pickingListState({ world }: Caller, cabinet: Cabinet, door: Door): PickingListState {
  const list = pickingListsOf(world).get(door)
  return {
    merchantId: cabinet.merchantId,
    machineName: cabinet.machineName,
    saveLock: list && (list.lockTime ? 'lock' : 'save'),
    replenishmentSkuErrorList: list && offShelfGoods(door, list).map(({ skuId, skuName }) => ({ skuId, skuName })),
  }
}

/** The orders whose goods aren't known yet, and so are still in the door's stock. */
export const pendingOrders = ({ world }: Caller, { machineId }: Cabinet, { doorNum }: Door) =>
  ordersOf(world).filter((order) => order.machineId === machineId && order.doorNum === doorNum && hasOpenAnomaly(order))

/**
 * Rights, door, activation and settings are checked before openJob, which may close an older job
 * at the door. A scan refused by these checks therefore leaves that job alone.
 */
function verify(c: Context<Env>): ShoppingCodeVerifyResult {
  const { tallyingType, shoppingCode } = c.req.param()
  const isCorrection = c.req.query('inventoryType') === 'LONG_INVENTORY'
  const right = tallyingType === 'INVENTORY' ? 'scan_code_inventory' : 'scan_code_replenish'
  const who = isCorrection ? caller(c, 'machine_stock_update') : asMerchant(caller(c, right))
  const { cabinet, door } = doorByCode(who, shoppingCode, c.req.query('doorNum'))
  const { machineId, machineCode, machineName, doors, organizationId: merchantId } = cabinet
  // The merchantId here is the cabinet's organizationId. As found is spread after state below, it
  // replaces the merchantId from pickingListState.
  const found = { machineId, machineCode, machineName, doors, merchantId, doorNum: door.doorNum }
  mustBeActive(cabinet)
  // A correction passes no door, so its job occupies none; a scanned count holds its door.
  if (tallyingType === 'INVENTORY')
    return { ...found, inventoryId: openJob(who, tallyingType, cabinet, isCorrection ? undefined : door) }

  // The settings allow one way of refilling: ALL when inventoryTallyType is 2, otherwise
  // DISTRIBUTION. A phone that still asks for the other way is refused.
  const expected = operationOf(who.world, merchantId).settings.inventoryTallyType === 2 ? 'ALL' : 'DISTRIBUTION'
  if (isCorrection || tallyingType !== expected) throw new Refusal(400, '理货方式已变更，请返回首页重试')
  const state = pickingListState(who, cabinet, door)
  // The phone only tells what stands in the way, so the door stays free.
  if (state.saveLock === 'save' || state.replenishmentSkuErrorList?.length)
    return { ...state, ...found, inventoryId: 0 }
  const id = openJob(who, tallyingType, cabinet, door)
  const { inventoryBeforePhoto, tallyPhoto } = settingsAt(who.world, cabinet, door)
  // The reply's inventoryPhoto comes from inventoryBeforePhoto, not from the setting of its own
  // name, which applies to a count.
  const photos = { inventoryPhoto: inventoryBeforePhoto, replenishmentPhoto: tallyPhoto }
  return { ...state, ...found, ...photos, replenishmentId: id, inventoryId: id }
}

function openDoor(c: Context<Env>) {
  const who = worker(c)
  const { cabinet, door } = doorByCode(who, c.req.query('machineCode'), c.req.query('doorNum'))
  mustBeActive(cabinet)
  // Looked up before the command is sent, so a caller without a job at this door is refused and no
  // command goes out.
  const job = jobAtDoor(who, door)
  sendToDoor(who, { machineId: cabinet.machineId, doorNum: door.doorNum }, '理货开门')
  // The job keeps its earlier ids, so calls that still carry one of them go on working.
  return ok<JobId>(c, giveNewId(who, job))
}

function credentialFor(c: Context<Env>, id?: string) {
  // The result isn't needed: the call refuses an id that belongs to no open job of this caller
  // before a credential is issued.
  jobById(worker(c), id)
  const folder = `voucher/${Number(id)}`
  const credential = issueCredential(localUrl(c, '/bucket/oss'), `${folder}/`)
  return ok<OssUploadCredential>(c, { ...credential, replenishmentPicPath: folder })
}

export const calls = area()
  .basePath(apiConfig.app)

  .get('/companyMachine/activityMachine/:code', (c) => {
    const who = caller(c, 'index_machine_active')
    const code = c.req.param('code')
    const cabinet = findCabinet(who, code) ?? visibleCabinets(who).find((each) => each.machineBarcode === code)
    if (!cabinet) throw new Refusal(132004, '扫码类型不符合要求')
    if (cabinet.operaStatus === 'ABLE') throw new Refusal(132006, '货柜已激活，无需重复激活')
    // ABLE was answered above with its own message, so past this check the state can only be
    // NOT_ACTIVE.
    if (cabinet.operaStatus !== 'NOT_ACTIVE') throw new Refusal(132005, '货柜不符合激活条件')
    cabinet.operaStatus = 'ABLE'
    return done(c)
  })

  .get('/replenishmentApp/getMachineDoorNumApp', (c) =>
    ok<{ doors: number }>(c, { doors: doorByCode(worker(c), c.req.query('machineCode')).cabinet.doors }),
  )

  .get('/inventoryReplenishmentSkuApp/verifyByShoppingCode/:tallyingType/:shoppingCode', (c) =>
    ok<ShoppingCodeVerifyResult>(c, verify(c)),
  )

  .get('/replenishmentSkuApp/verifyReplenishmentApp', (c) => {
    const who = worker(c)
    const { cabinet, door } = doorByCode(who, c.req.query('machineCode'), c.req.query('doorNum'))
    return ok<PickingListState>(c, pickingListState(who, cabinet, door))
  })

  .get('/replenishmentSkuApp/replenishmentOpenDoor', openDoor)
  .get('/inventoryApp/inventoryOpenDoor', openDoor)

  .get('/merchantMachineTallyingOrderApp/getMerchantMachineTallyingOrderCount', (c) => {
    const who = caller(c)
    const { cabinet, door } = doorOf(who, c.req.query())
    return ok<number>(c, pendingOrders(who, cabinet, door).length)
  })

  .get('/inventoryApp/cleanInventory/:inventoryId', (c) => {
    const who = caller(c)
    closeJob(who, jobById(who, c.req.param('inventoryId')))
    return done(c)
  })

  .get('/replenishmentApp/getUploadAndLocationOssToken', (c) => credentialFor(c, c.req.query('replenishmentId')))
  .get('/inventoryApp/getUploadInventoryId', (c) => credentialFor(c, c.req.query('inventoryId')))

  .post('/attachmentApp/aiAttachmentNew', async (c) => {
    const { sourceId, storageKey, size, tallyingTypeEnum } = await c.req.json<Attachment>()
    const job = jobById(worker(c), sourceId)
    const address = localUrl(c, storedPath(storageKey))
    const sendResult = size >= SMALLEST_PHOTO
    // A picture of 3999 bytes is turned down and leaves an earlier accepted one in place; one of
    // 4000 replaces it. Types other than INVENTORY are filed under DISTRIBUTION.
    if (sendResult) job.photos[tallyingTypeEnum === 'INVENTORY' ? 'INVENTORY' : 'DISTRIBUTION'] = address
    return ok<{ sendResult: boolean }>(c, { sendResult })
  })
