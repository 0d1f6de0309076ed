/*
 * Turns a flat list of organizations into a tree by grouping it three times: by company, then by
 * level, then by type. Each step takes the members of the group above. Only the companies are
 * sorted.
 */
import { groupBy } from './lists'
import type { Organization, OrganizationSummary } from './records'

export const isMerchant = (organization?: OrganizationSummary) => Number(organization?.organizationType) === 2

/**
 * Keys are compared as strings, while `first` supplies the group's value in its own type.
 */
const groupedBy = (list: readonly Organization[], field: keyof Organization) =>
  [...groupBy(list, (each) => String(each[field])).values()].map((members) => ({ first: members[0], members }))

/** Companies by ascending id, their levels, and in each level the organizations by type. */
export const dealwithOrgList = (list: readonly Organization[]) =>
  groupedBy(list, 'companyId')
    .map((company) => ({
      companyId: company.first.companyId,
      companyName: company.first.companyName,
      children: groupedBy(company.members, 'organizationLevel').map((level) => ({
        organizationLevel: level.first.organizationLevel,
        children: groupedBy(level.members, 'organizationType').map((type) => ({
          organizationType: type.first.organizationType,
          children: type.members,
        })),
      })),
    }))
    .sort((a, b) => a.companyId - b.companyId)
