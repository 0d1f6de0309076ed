import { app } from '@/utils/address'
import type { Numeric, PageResult, Wire } from '@/utils/records'
import { read } from '@/utils/request'

export type OrganizationId = Numeric
type OrganizationKind = 'ORGANIZATION_TYPE' | 'MERCHANT_TYPE'

/** An organization as trees and searches give it. */
export type OrganizationNode = Wire<
  {
    organizationId: OrganizationId
    organizationName: string
    organizationType: OrganizationKind
    organizationLevel: number
    /** The parent's id, under one spelling or the other. */
    pOrganizationId: OrganizationId
    porganizationId: OrganizationId
    /** In a search: "ENABLE" for one that is enabled. */
    enableStatus: string
    /** In a tree. */
    children: OrganizationNode[]
  },
  'organizationId'
>

/** Without a type, both kinds are found; with an id, only that organization and those below it. */
export interface OrganizationFilter {
  organizationType?: OrganizationKind
  organizationId?: OrganizationId
}

export const getOrgTreeNew = (organizationId: OrganizationId, query?: Pick<OrganizationFilter, 'organizationType'>) =>
  read<OrganizationNode | null>(app`/organizationApp/getOrgTreeNew/${organizationId}`, { query, hideLoading: true })

export const getOrgSearchDataNew = (
  query: OrganizationFilter & { organizationName: string; pageNo: number; pageSize: number },
) => read<PageResult<OrganizationNode> | null>(app`/organizationApp/userOrg/pageNew`, { query, hideLoading: true })

/** Refused if the address is taken; with `userId`, by another account than that one. */
export const checkEmailUnique = (query: { email: string; userId?: Numeric }) =>
  read<null>(app`/userApp/checkEmailUnique`, { query, hideLoading: true })
