import type { Role } from '@/api/organizations/role'
import { toNumber } from '@/utils/format'
import type { Maybe, Numeric } from '@/utils/records'
import { required } from '@/utils/rules'
import { isArraysEqual } from './choices'

export const isDefaultRole = (role: Role) => toNumber(role.isPublic) === 1

export const canDelete = (role: Role) => toNumber(role.isPublic, -1) === 0 && !role.common

/** Only a "new" and an "own" role can be written; nobody changes one that they hold themselves. */
export function kindOf(role: Role | undefined, heldIds: Maybe<Numeric>[]) {
  if (!role) return 'new'
  if (isDefaultRole(role)) return 'default'
  if (role.common) return 'handedDown'
  return heldIds.some((id) => String(id) === String(role.roleId)) ? 'held' : 'own'
}

export const roleRules = { roleName: [required('请输入角色名称')], desc: [required('请输入角色描述')] }

export interface AppliedRange {
  /** Other organizations may use the role too. */
  isShared: boolean
  ids: readonly Numeric[]
}

export const ownRange = (orgId: Numeric): AppliedRange => ({ isShared: false, ids: [orgId] })

export const rangeOf = (ids: Numeric[], orgId: Numeric): AppliedRange =>
  ids.length === 0 || isArraysEqual(ids, [orgId]) ? ownRange(orgId) : { isShared: true, ids }

/** Sharing starts from the stored range again, or from nothing. */
export const changeRadio = (isShared: boolean, stored: AppliedRange, orgId: Numeric): AppliedRange =>
  isShared ? { isShared, ids: stored.isShared ? stored.ids : [] } : ownRange(orgId)

export const othersIn = ({ ids }: AppliedRange, orgId: Numeric) => ids.filter((id) => String(id) !== String(orgId))

export const NO_RANGE = '请选择要应用的组织！'
