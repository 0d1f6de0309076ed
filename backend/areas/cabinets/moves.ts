/*
 * Moves cabinets to another organization or merchant, and answers what is asked beforehand: which
 * targets there are, which cabinets are held back by work orders, and which the target can't
 * collect payment for. The two check calls name the cabinets concerned, while the move runs the
 * same helpers again and refuses the whole list if either finds one. No record is changed until
 * every cabinet has passed; then they are moved one by one.
 */
import type {
  BatchResult,
  MachineId,
  MoveCommand,
  MoveTarget,
  NamedCabinet,
  PayCheck,
  WorkOrderRisk,
} from '../../../src/api/cabinets/cabinet'
import { asOrganization, cabinetOf } from '../../cabinetAccess'
import { apiConfig, area, type Caller, caller, ok, Refusal } from '../../http'
import type { Cabinet } from '../../records/cabinets'
import { changeDoorGoods, type GoodsChange } from '../../records/ledger'
import { bindToDefaultLibrary, librariesFor } from '../../records/libraries'
import { canCollect, payConfigsHeldBy } from '../../records/payConfigs'
import { pickingListsOf } from '../../records/pickingLists'
import { isMerchant, type OrganizationNode, subtree } from '../../world'
import { FREE, runsAsBatch } from './commands'
import { riskOf } from './risks'

const { app } = apiConfig

/**
 * An unknown organization and one the caller can't see get the same refusal, so the answer doesn't
 * tell them apart.
 */
function targetOf(who: Caller, organizationId: number) {
  const target = who.world.organizations.find((node) => node.organizationId === organizationId)
  if (!target || !who.sees(organizationId)) throw new Refusal(403, '无权访问该组织')
  return target
}

function cabinetsNamed(who: Caller, machineIds: MachineId[]) {
  // The type of a request body isn't enforced at run time, so the list is tested before map relies
  // on it.
  if (!Array.isArray(machineIds) || machineIds.length === 0) throw new Refusal(400, '请选择货柜')
  return machineIds.map((machineId) => cabinetOf(who, machineId))
}

/**
 * riskOf can also give ACCOUNT_DEBT, which doesn't hold up a move; only the WORK_ORDER codes are
 * kept.
 */
const heldBack = ({ world }: Caller, cabinets: Cabinet[]) =>
  cabinets.flatMap((cabinet): WorkOrderRisk[] => {
    const riskReason = riskOf(world, cabinet)
    const { machineCode, machineName } = cabinet
    return riskReason?.startsWith('WORK_ORDER') ? [{ machineCode, machineName, riskReason }] : []
  })

/**
 * Gives the cabinets for which none of the target's payment configurations can collect; one that
 * can is enough. A target that isn't a merchant has nothing to check and yields an empty list. A
 * merchant without any configuration is refused at once, so the check call and the move fail with
 * the same code.
 */
function unpayable({ world }: Caller, target: OrganizationNode, cabinets: Cabinet[]): NamedCabinet[] {
  if (!isMerchant(target)) return []
  const payConfigs = payConfigsHeldBy(world, target.organizationId)
  if (payConfigs.length === 0) throw new Refusal(50614, '该商户无支付配置')
  return cabinets
    .filter((cabinet) => !payConfigs.some((config) => canCollect(config, cabinet)))
    .map(({ machineCode, machineName }) => ({ machineCode, machineName }))
}

/** The stock leaves the old owner's books. The new one starts with empty doors, which it has yet to put on sale. */
function move(who: Caller, cabinet: Cabinet, target: OrganizationNode, keepsGoods: boolean) {
  // The shelves are noted before the doors are emptied, because the second loop needs them to know
  // what to put back. This holds the arrays themselves, so it relies on changeDoorGoods giving the
  // door a new one.
  const doors = cabinet.companyMachineStatusVOList.map((door) => ({ door, shelf: door.shelf }))
  for (const { door, shelf } of doors) {
    const takenOff = shelf.map(({ goods }): GoodsChange => ({ type: 'SOLD_OUT', skuId: goods.skuId }))
    // Has to run while the cabinet still carries its former organization, under which the ledger
    // books the change.
    changeDoorGoods(who, { cabinet, door }, takenOff)
    pickingListsOf(who.world).delete(door)
    // A door whose status isn't in FREE keeps that status through the move.
    if (FREE.includes(door.operaStatus)) door.operaStatus = 'UNDISTRIBUTED'
  }

  const { organizationId, organizationName } = target
  const merchantId = isMerchant(target) ? organizationId : undefined
  // Object.assign copies undefined as well, so a target that isn't a merchant clears the former
  // merchantId. The groups are dropped because they belong to the former merchant.
  Object.assign(cabinet, { organizationId, organizationName, merchantId, groupIds: [], allocationTime: Date.now() })
  bindToDefaultLibrary(who.world, cabinet)

  // Only the first library counts. Without one, or if the goods weren't asked for, the doors stay
  // empty.
  const [library] = keepsGoods ? librariesFor(who.world, cabinet) : []
  if (!library) return
  const { skuGroupId } = library
  for (const { door, shelf } of doors) {
    // Goods are matched by object identity, and those the new library doesn't hold are left off.
    // Price and capacity carry over but the stock doesn't: an item that had 5 pieces comes back
    // with 0.
    const kept = shelf
      .filter(({ goods }) => library.goods.some((each) => each.goods === goods))
      .map(({ goods, price, capacity }): GoodsChange => ({ type: 'PUT_AWAY', goods, price, capacity, skuGroupId }))
    changeDoorGoods(who, { cabinet, door }, kept)
  }
}

export const calls = area()
  .get(`${app}/organizationApp/getOrgList/:organizationId`, (c) => {
    const who = caller(c)
    const targets = subtree(who.world, targetOf(who, Number(c.req.param('organizationId'))))
    return ok<MoveTarget[]>(
      c,
      targets.map((node) => ({ ...node, organizationType: isMerchant(node) ? 'MERCHANT_TYPE' : 'ORGANIZATION_TYPE' })),
    )
  })
  .post(`${app}/capitalRisk/checkMachineWorkOrderRisk`, async (c) => {
    const who = asOrganization(caller(c))
    return ok<WorkOrderRisk[]>(c, heldBack(who, cabinetsNamed(who, await c.req.json<MachineId[]>())))
  })
  .post(`${app}/companyMachine/machineChangeOrgCheckPayInfo`, async (c) => {
    const who = asOrganization(caller(c))
    const { targetOrgId, machineIds } = await c.req.json<PayCheck>()
    const refused = unpayable(who, targetOf(who, targetOrgId), cabinetsNamed(who, machineIds))
    // No objection is answered with null, not with an empty list.
    return ok<NamedCabinet[] | null>(c, refused.length > 0 ? refused : null)
  })
  .post(`${app}/companyMachine/changeOrganization`, async (c) => {
    const who = asOrganization(caller(c))
    const { organizationId, machineId, isSyncSku } = await c.req.json<MoveCommand>()
    const target = targetOf(who, organizationId)
    // Cabinets already at the target are left out before the checks, so they neither block the
    // others nor count: of three named with one already there, machineNum is 2.
    const cabinets = cabinetsNamed(who, machineId).filter((cabinet) => cabinet.organizationId !== organizationId)
    if (cabinets.length === 0) throw new Refusal(400, '货柜已属于该组织')
    if (cabinets.some((cabinet) => cabinet.companyMachineStatusVOList.some((door) => door.operaStatus === 'FACTORY')))
      throw new Refusal(400, '返厂的货柜不可变更')
    if (heldBack(who, cabinets).length > 0) throw new Refusal(400, '货柜存在待支付或待退件的工单，不可变更')
    if (unpayable(who, target, cabinets).length > 0) throw new Refusal(400, '新商户的支付配置不支持所选货柜')
    // Only a literal true keeps the goods; a missing isSyncSku means no.
    for (const cabinet of cabinets) move(who, cabinet, target, isSyncSku === true)
    const hasAvMachine = cabinets.some(runsAsBatch)
    return ok<BatchResult>(c, { hasAvMachine, operateSuccess: true, machineNum: cabinets.length })
  })
