/*
 * Carries out the commands on cabinets and doors: opening, restarting, locking, and stopping or
 * resuming sales. Each handler checks the caller's right, finds the cabinet or door through the
 * caller, and has the current status checked before anything is written. Opening and restarting
 * only leave a line in the log, while the others change the statuses in the world's records.
 * Locking also remembers what each door was doing, and unlocking relies on that.
 */
import type {
  BatchResult,
  BatchSaleCommand,
  DoorRef,
  LockCommand,
  OpenCommand,
  SaleCommand,
} from '../../../src/api/cabinets/cabinet'
import { getCurrentDateTime } from '../../../src/utils/dates'
import { asMerchant, asOrganization, cabinetOf, doorOf } from '../../cabinetAccess'
import { apiConfig, area, type Caller, caller, done, ok, Refusal } from '../../http'
import { type Cabinet, type Door, isOffline } from '../../records/cabinets'
import { dictionaries } from '../../records/dictionaries'

const { app } = apiConfig

// Each merchant's 14th cabinet isn't on file with the outside vending system, and its 26th is resumed and moved as a batch.
const isNotOnFile = ({ machineId }: Cabinet) => machineId % 1000 === 14
export const runsAsBatch = ({ machineId }: Cabinet) => machineId % 1000 === 26

/** The statuses between which a merchant moves a door; out of any other only an organization or the platform does. */
export const FREE: Door['operaStatus'][] = ['ABLE', 'MERCHANT_DISABLE', 'WAREHOUSE', 'UNDISTRIBUTED']

/**
 * Keeps the earlier status apart from the door record, so it never shows up in an answer. An entry
 * lives only as long as its door object.
 */
const statusBeforeLock = new WeakMap<Door, Door['operaStatus']>()

/**
 * Refuses unless the cabinet is in use and all the given doors are in a free status. The cabinet
 * comes first, so a locked one is reported as such and not through its doors.
 */
function mustBeFree(cabinet: Cabinet, doors: Door[]) {
  if (cabinet.operaStatus !== 'ABLE') {
    throw new Refusal(400, `货柜${dictionaries.machine_work_status[cabinet.operaStatus]}，无法操作`)
  }
  if (doors.some((door) => !FREE.includes(door.operaStatus))) throw new Refusal(400, '柜门已锁定或返厂，无法操作')
}

/** There is no cabinet here to obey, so the command goes into the server's log. */
export function sendToDoor(who: Caller, target: DoorRef, command: string) {
  const { cabinet, door } = doorOf(who, target)
  // Has to precede the log line, as the log may name only commands that were let through.
  if (isOffline(door)) throw new Refusal(400, '货柜已离线，指令无法下发')
  console.info(getCurrentDateTime(), who.account.nickName, command, cabinet.machineCode, door.doorNum)
}

function lock(cabinet: Cabinet) {
  if (cabinet.operaStatus !== 'ABLE') throw new Refusal(400, '仅启用中的货柜可以锁定')
  cabinet.operaStatus = 'ORGANIZATION_DISABLE'
  // Only free doors are locked with the cabinet. A door in another status keeps it and so isn't
  // released by a later unlock.
  for (const door of cabinet.companyMachineStatusVOList.filter((each) => FREE.includes(each.operaStatus))) {
    // The status must be saved before it is overwritten: a door in WAREHOUSE goes to
    // ORGANIZATION_DISABLE and returns to WAREHOUSE on unlocking.
    statusBeforeLock.set(door, door.operaStatus)
    door.operaStatus = 'ORGANIZATION_DISABLE'
  }
}

function unlock(cabinet: Cabinet) {
  // The platform's lock is checked first to give its own message; the next check would refuse it
  // too, but as a cabinet that isn't locked.
  if (cabinet.operaStatus === 'COMPANY_DISABLE') throw new Refusal(400, '货柜已被平台锁定，请联系平台解锁')
  if (cabinet.operaStatus !== 'ORGANIZATION_DISABLE') throw new Refusal(400, '货柜未被锁定')
  cabinet.operaStatus = 'ABLE'
  for (const door of cabinet.companyMachineStatusVOList) {
    // A locked door without a remembered status, such as one that was never locked through lock,
    // goes to ABLE.
    if (door.operaStatus === 'ORGANIZATION_DISABLE') door.operaStatus = statusBeforeLock.get(door) ?? 'ABLE'
  }
}

function stopSale(who: Caller, command: SaleCommand) {
  const { cabinet, door } = doorOf(asMerchant(who), command)
  mustBeFree(cabinet, [door])
  door.operaStatus = 'MERCHANT_DISABLE'
  return cabinet
}

/**
 * Puts a door back on sale. Unlike stopSale it is open to organizations too, with the exceptions
 * checked below.
 */
function resumeSale(who: Caller, command: SaleCommand) {
  const { cabinet, door } = doorOf(who, command)
  mustBeFree(cabinet, [door])
  // Called for its refusal: only a merchant releases a door that was never put on sale.
  if (door.operaStatus === 'UNDISTRIBUTED') asMerchant(who)
  // A compulsory resume is for organizations and skips the check of the outside system. Without
  // it, cabinet 1211014 is refused with 59998, since 1211014 % 1000 is 14.
  if (command.compulsoryRestore === 'YES') asOrganization(who)
  else if (isNotOnFile(cabinet)) throw new Refusal(59998, '货柜尚未在UP售货机系统中完成建档')
  door.operaStatus = 'ABLE'
  return cabinet
}

export const calls = area()
  .post(`${app}/companyMachine/OpenDoorToLongRange`, async (c) => {
    const { machineId, doorNumEnum } = await c.req.json<OpenCommand>()
    sendToDoor(caller(c, 'machine_open_door'), { machineId, doorNum: doorNumEnum }, '远程开门')
    return done(c)
  })
  .post(`${app}/companyMachine/rebootMachine`, async (c) => {
    sendToDoor(caller(c, 'machine_restart'), await c.req.json<DoorRef>(), '重启货柜')
    return done(c)
  })
  .post(`${app}/companyMachine/lockMachineStatus`, async (c) => {
    const command = await c.req.json<LockCommand>()
    // The door in the command only has to exist; the lock covers the whole cabinet.
    const { cabinet } = doorOf(asOrganization(caller(c, 'machine_lock_unlock')), command)
    // Any value other than LOCK unlocks.
    if (command.operaMachineStatus === 'LOCK') lock(cabinet)
    else unlock(cabinet)
    return done(c)
  })
  .post(`${app}/companyMachine/updateMachineSellStatusForChangePid`, async (c) => {
    const command = await c.req.json<SaleCommand>()
    // Resuming and stopping need different rights, so the caller is checked inside the branch.
    const cabinet =
      command.operaMachineOperaStatus === 'ABLE'
        ? resumeSale(caller(c, 'machine_renew_sale'), command)
        : stopSale(caller(c, 'machine_stop_sale'), command)
    return ok<BatchResult>(c, { hasAvMachine: runsAsBatch(cabinet), operateSuccess: true, machineNum: 1 })
  })
  .post(`${app}/companyMachine/updateMachineSellStatusBatch`, async (c) => {
    const who = asMerchant(caller(c, 'machine_not_released'))
    const { batchOperaMachine } = await c.req.json<BatchSaleCommand>()
    // Collects and checks every door before the loop below writes to any, so one refused target
    // leaves the whole batch unchanged. ALL_DOOR stands for all doors of that cabinet, and each of
    // them must be free.
    const doors = batchOperaMachine.flatMap((target) => {
      const cabinet = cabinetOf(who, target.machineId)
      const named = target.doorNum === 'ALL_DOOR' ? cabinet.companyMachineStatusVOList : [doorOf(who, target).door]
      mustBeFree(cabinet, named)
      return named
    })
    for (const door of doors) door.operaStatus = 'UNDISTRIBUTED'
    return done(c)
  })
