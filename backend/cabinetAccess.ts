/*
 * Looks up cabinets and doors on behalf of a caller and restricts calls to one kind of
 * organization, throwing a refusal where that fails.
 */
import type { DoorRef, MachineId } from '../src/api/cabinets/cabinet'
import { type Caller, Refusal } from './http'
import { visibleCabinets } from './records/cabinets'
import { isMerchant } from './world'

/** Another organization's cabinet is refused like one that doesn't exist. */
export function cabinetOf(who: Caller, machineId?: MachineId) {
  // Compared as text, so an id matches whether sent as a number or a string.
  const cabinet = visibleCabinets(who).find((each) => String(each.machineId) === String(machineId))
  if (!cabinet) throw new Refusal(400, '货柜不存在')
  return cabinet
}

export function doorOf(who: Caller, { machineId, doorNum }: Partial<DoorRef>) {
  const cabinet = cabinetOf(who, machineId)
  // Compared strictly, so a missing door number is refused.
  const door = cabinet.companyMachineStatusVOList.find((each) => each.doorNum === doorNum)
  if (!door) throw new Refusal(400, '柜门不存在')
  return { cabinet, door }
}

/**
 * Hands the caller back, so the check can wrap an expression.
 */
export function asMerchant(who: Caller) {
  if (!isMerchant(who.organization)) throw new Refusal(400, '仅商户可执行该操作')
  return who
}

export function asOrganization(who: Caller) {
  if (isMerchant(who.organization)) throw new Refusal(400, '仅组织可执行该操作')
  return who
}
