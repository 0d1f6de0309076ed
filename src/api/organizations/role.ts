import { app } from '@/utils/address'
import type { Numeric, OrganizationSummary, PageQuery, PageResult, Wire } from '@/utils/records'
import { read, write } from '@/utils/request'
import type { OrganizationId } from './organization'

const hideLoading = true

/** An account's roles carry only their id and name. */
export type Role = Wire<
  {
    roleId: Numeric
    roleName: string
    roleDesc: string
    menuIds: Numeric[]
    /** 1 for a default role. */
    isPublic: number
    /** Handed down from an organization above. */
    common: boolean
    createTime: string
  },
  'roleId'
>

/** There are two levels, and a choice holds the ids of both. */
export type PermissionMenu = Wire<{ id: Numeric; menuName: string; children: PermissionMenu[] }, 'id'>

export type PermissionTrees = Wire<{ web: PermissionMenu[]; app: PermissionMenu[] }>

export interface RoleFields {
  roleName: string
  desc: string
  menuIds: Numeric[]
}

export interface RoleRef {
  orgId: OrganizationId
  roleId: Numeric
}

export const getRolesData = (query: PageQuery & { orgId: OrganizationId; roleName: string }) =>
  read<PageResult<Role> | null>(app`/roleApp/findRolesPage`, { query, hideLoading })

export const addRole = (body: RoleFields & { orgId: OrganizationId }) => write(app`/roleApp/addRole`, { body })

export const updateRole = (body: RoleFields & { id: Numeric }) => write(app`/roleApp/updateRole`, { body })

/** Refused while an account has the role. */
export const deleteRole = (body: { organizationId: OrganizationId; roleIds: Numeric[] }) =>
  write<boolean | null>(app`/roleApp/delOrgRoles`, { body, hideLoading })

/** The organizations that may use the role. */
export const getRoleRange = (query: RoleRef) =>
  read<OrganizationSummary[] | null>(app`/roleApp/range`, { query, hideLoading })

/** `orgIds`: those besides `orgId` itself. */
export const applyRole = (body: RoleRef & { orgIds: OrganizationId[] }) => write(app`/roleApp/range`, { body })

/** What may be granted under that organization; without one, under the current. */
export const getAuthData = (query: { organizationId?: OrganizationId }) =>
  read<PermissionTrees | null>(app`/companySysPermsApp/getRolePermsUnderOrg`, { query, hideLoading })

export const getRoleAuth = (roleId: Numeric, query: { orgId: OrganizationId }) =>
  read<PermissionTrees | null>(app`/roleApp/findAllPerms/${roleId}`, { query, hideLoading })
