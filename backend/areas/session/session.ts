import type { LoginUserInfo, Organization, PageResult } from '../../../src/utils/records'
import { apiConfig, area, caller, ok, paged, signedIn } from '../../http'
import type { OrganizationNode } from '../../world'

const { app, business } = apiConfig

/** The company that still has the old order pages. */
const OLD_ORDER_FLOW_COMPANY = 7

const record = ({ role, parentId: _, ...fields }: OrganizationNode): Organization => ({
  ...fields,
  roles: role ? [{ name: role.name }] : [],
})

export const calls = area()
  .get(`${app}/organizationApp/user/page`, (c) => {
    const { pageNo, pageSize, orgName = '' } = c.req.query()
    const own = signedIn(c).organizations.filter((node) => node.role && node.organizationName.includes(orgName))
    return ok<PageResult<Organization>>(c, paged(own.map(record), { pageNum: pageNo, pageSize }))
  })
  .get(`${app}/organizationApp/user/recent`, (c) => {
    const { recentIds, organizations } = signedIn(c)
    const recent = recentIds.flatMap((id) => organizations.filter((node) => node.organizationId === id))
    return ok<Organization[]>(c, recent.map(record))
  })
  .post(`${app}/userApp/loginOrganization`, (c) => {
    const { world, organization, role } = caller(c)
    world.recentIds = [...new Set([organization.organizationId, ...world.recentIds])].slice(0, 3)
    return ok<LoginUserInfo>(c, {
      id: Number(world.mobile.slice(3)),
      userName: world.mobile,
      nickName: world.nickName,
      mobile: world.mobile,
      avatar: '',
      roles: [role.name],
      authRole: role.authRole,
      permissions: role.permissions,
      loginCompanyId: organization.companyId,
      loginOrganizationId: organization.organizationId,
    })
  })
  .get(`${business}/api/feature/gray/check`, (c) => {
    const { companyId } = caller(c).organization
    return ok<boolean>(c, c.req.query('featureKey') === 'new-order-flow' && companyId !== OLD_ORDER_FLOW_COMPANY)
  })
