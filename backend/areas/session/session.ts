/*
 * Lets a signed-in person list the organizations they may work in and enter one of them. choicesOf
 * works out the list, and both list routes filter it. Entering goes through caller and puts the
 * organization at the front of the login's recentIds, which the recent route reads back.
 */
import type { LoginUserInfo, Organization, PageResult } from '../../../src/utils/records'
import { apiConfig, area, caller, ok, paged, signedIn } from '../../http'
import { callerIn } from '../../records/accounts'
import type { Login } from '../../world'

const { app, business } = apiConfig

/** The company that still has the old order pages. */
const OLD_ORDER_FLOW_COMPANY = 7

/** The organizations that a person may work in. */
const choicesOf = (login: Login) =>
  login.world.organizations.flatMap((node): Organization[] => {
    const { parentId: _, ...fields } = node
    // callerIn gives nothing where the person has no place, and such an organization is left out.
    const roles = callerIn(login, node)?.roles.map(({ roleId, roleName }) => ({ id: roleId, name: roleName }))
    return roles ? [{ ...fields, roles }] : []
  })

export const calls = area()
  .get(`${app}/organizationApp/user/page`, (c) => {
    const { pageNo, pageSize, orgName = '' } = c.req.query()
    const own = choicesOf(signedIn(c)).filter((node) => node.organizationName?.includes(orgName))
    return ok<PageResult<Organization>>(c, paged(own, { pageNum: pageNo, pageSize }))
  })
  .get(`${app}/organizationApp/user/recent`, (c) => {
    const login = signedIn(c)
    const choices = choicesOf(login)
    // Goes by recentIds to keep the latest first; an id that is no longer among the choices drops
    // out.
    const recent = login.recentIds.flatMap((id) => choices.filter((node) => node.organizationId === id))
    return ok<Organization[]>(c, recent)
  })
  .post(`${app}/userApp/loginOrganization`, (c) => {
    const { organization, account, roles, permissions } = caller(c)
    const login = signedIn(c)
    // The Set keeps the first of two equal ids, so an organization entered again moves to the
    // front. From 4, 9, 2, entering 9 gives 9, 4, 2 and entering 5 gives 5, 4, 9.
    login.recentIds = [...new Set([organization.organizationId, ...login.recentIds])].slice(0, 3)
    return ok<LoginUserInfo>(c, {
      id: account.userId,
      userName: account.mobile,
      nickName: account.nickName,
      mobile: account.mobile,
      avatar: '',
      roles: roles.map((role) => role.authRole.replace('ROLE_', '').toLowerCase()),
      authRole: roles[0]?.authRole ?? '',
      permissions,
      loginCompanyId: organization.companyId,
      loginOrganizationId: organization.organizationId,
    })
  })
  .get(`${business}/api/feature/gray/check`, (c) => {
    const { companyId } = caller(c).organization
    // Any other feature key is answered with false.
    return ok<boolean>(c, c.req.query('featureKey') === 'new-order-flow' && companyId !== OLD_ORDER_FLOW_COMPANY)
  })
