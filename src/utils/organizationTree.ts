import type { Organization } from './records'

export const isMerchant = (organization?: Organization) => Number(organization?.organizationType) === 2

/** Groups in the order in which each first appears. */
function groupBy(list: readonly Organization[], field: keyof Organization) {
  const groups = new Map<string, { first: Organization; members: Organization[] }>()
  for (const each of list) {
    const group = groups.get(String(each[field])) ?? { first: each, members: [] }
    group.members.push(each)
    groups.set(String(each[field]), group)
  }
  return [...groups.values()]
}

/** Companies by ascending id, their levels, and in each level the organizations by type. */
export const dealwithOrgList = (list: readonly Organization[]) =>
  groupBy(list, 'companyId')
    .map((company) => ({
      companyId: company.first.companyId,
      companyName: company.first.companyName,
      children: groupBy(company.members, 'organizationLevel').map((level) => ({
        organizationLevel: level.first.organizationLevel,
        children: groupBy(level.members, 'organizationType').map((type) => ({
          organizationType: type.first.organizationType,
          children: type.members,
        })),
      })),
    }))
    .sort((a, b) => a.companyId - b.companyId)
