/*
 * Words an account's roles, its range and the question asked before it is deleted, disabled or
 * enabled.
 */
import type { Account } from '@/api/accounts/account'
import type { Role } from '@/api/organizations/role'
import { toNumber } from '@/utils/format'
import type { Maybe } from '@/utils/records'
import { rangeLabels, rangeTypes } from './range'

export const roleNames = (roles: Maybe<Role[]>) => (roles ?? []).map((role) => role.roleName ?? '--').join(' / ')

/** In the list, a merchant's partial range is told by its number of cabinets. */
export function rangeText({ machineBelongType: type, machineCount }: Account, isMerchant: boolean) {
  // A type that isn't among those for this kind of organization shows as '--', even if it has a
  // label.
  if (!type || !rangeTypes(isMerchant).includes(type)) return '--'
  // The prefix also matches PART_MACHINE_GROUP, so a route group is told by its cabinets too.
  return type.startsWith('PART_MACHINE') ? `${toNumber(machineCount)}台货柜` : rangeLabels[type]
}

export function questionAbout({ orgName }: Account, verb: '删除' | '禁用' | '启用') {
  const outcome = verb === '启用' ? '可正常登录' : '将无法登录'
  return {
    title: `账号${verb}`,
    content: `${verb}后该账号持有者${outcome}${orgName ?? ''}组织，确认要继续${verb}该账号吗？`,
  }
}
