/*
 * Handles the call that creates an organization and, if asked, a merchant below it, with an
 * administrator for either. The handler turns the body into checked values, where a bad one throws
 * a Refusal, and then writes them to the world through create. Nothing is rolled back, so a new
 * check belongs before the first create. Both organizations get the same rights, libraries and
 * settings; the rest is put together separately for each.
 */
import type { NewAdministrator, NewOrganization } from '../../../src/api/organizations/organizationSetup'
import type { Numeric } from '../../../src/utils/records'
import { apiConfig, area, caller, done, Refusal } from '../../http'
import { addAccount, organizationOf, refuseTakenEmail, refuseTakenMobile, roleIds } from '../../records/accounts'
import { givenRightsOf } from '../../records/menus'
import { addOrganization, operationOf } from '../../records/organizations'
import { linkPayConfigs, payConfigsHeldBy } from '../../records/payConfigs'
import { isMerchant, type OrganizationNode, type World } from '../../world'
import { among, grantLibraries, librariesIn, rightsIn, rolesToHandDown } from './given'
import { attachmentsIn, linkAttachments } from './licences'
import { payConfigsIn, settingsIn } from './operation'
import { nameIn, profileIn, profilesOf } from './profiles'

function administratorIn(
  world: World,
  { nickName, userName: mobile, emailAddress: email }: NewAdministrator,
  area?: string,
) {
  // The sign-in number must be digits alone, so "+86139" or a number with spaces is refused.
  if (!nickName?.trim() || !/^\d+$/.test(mobile) || !area) throw new Refusal(400, '管理员信息不正确')
  refuseTakenMobile(world, mobile)
  refuseTakenEmail(world, email)
  return { nickName, mobile, email, area, roleIds: [roleIds.administrator] }
}

export const calls = area().post(`${apiConfig.app}/organizationApp/insert`, async (c) => {
  const who = caller(c, 'add_organization_auth')
  const { world } = who
  const body = await c.req.json<NewOrganization>()
  const { defaultSysUser, defaultMerchant, defaultMerchantSysUser } = body
  const forMerchant = body.organizationType === '2'
  const parent = organizationOf(who, body.parentId)
  // A merchant is a leaf of the tree: it can't be the parent here, nor can a new merchant bring
  // another one below it.
  if (isMerchant(parent) || (forMerchant && body.isCreateMerchant)) throw new Refusal(400, '商户之下不能创建组织或商户')

  // All is checked before anything is made.
  const rolesIn = (ids: Numeric[]) => among(rolesToHandDown(world, parent), (role) => role.roleId, ids, '角色')
  const rights = rightsIn(world, parent, body.menuIds)
  const libraries = librariesIn(who, body.skuGroupIds)
  const settings = settingsIn(body, forMerchant)
  const attachments = attachmentsIn(world, body.businessCertAttachmentIds)
  const first = {
    fields: { organizationName: nameIn(who, body.organizationName), organizationType: forMerchant ? 2 : 1 } as const,
    profile: profileIn(body, forMerchant),
    payConfigs: payConfigsIn(payConfigsHeldBy(world, parent.organizationId), body, forMerchant),
    roles: rolesIn(body.orgRoleIds),
    administrator: body.isCreateAdminUser
      ? administratorIn(world, defaultSysUser, defaultSysUser.contactArea)
      : undefined,
  }
  const { merchantName, desc: organizationDesc, customerTel: customTel, customArea } = defaultMerchant
  // This is false when no merchant is wanted. Its profile starts from the organization's and
  // replaces three fields. It takes one pay config, the first that the call names: of '21210' and
  // '10012' it gets '21210'.
  const merchant = body.isCreateMerchant && {
    fields: { organizationName: nameIn(who, merchantName), organizationType: 2 } as const,
    profile: profileIn({ ...first.profile, organizationDesc, customTel, customArea }, true),
    payConfigs: first.payConfigs.slice(0, 1),
    roles: rolesIn(body.merchantRoleIds),
    administrator: body.isCreateMerchantAdminUser
      ? administratorIn(world, defaultMerchantSysUser, defaultMerchantSysUser.area)
      : undefined,
  }
  // The earlier checks compare with what the world already holds, and neither newcomer is there
  // yet, so a clash between the two has to be found here.
  if (merchant) {
    if (merchant.fields.organizationName === first.fields.organizationName) throw new Refusal(400, '商户不能与组织同名')
    const [own, other] = [first, merchant].map((each) => each.administrator?.email.toLowerCase())
    // Two administrators without an email may both be created, because an empty one isn't
    // compared.
    if (own && own === other) throw new Refusal(400, '两个管理员不能使用同一邮箱')
  }

  function create(above: OrganizationNode, { fields, profile, payConfigs, roles, administrator }: typeof first) {
    const organization = addOrganization(world, above, fields)
    const { organizationId } = organization
    profilesOf(world).set(organizationId, profile)
    Object.assign(operationOf(world, organizationId).settings, settings)
    givenRightsOf(world).set(organizationId, rights)
    grantLibraries(world, organizationId, libraries)
    linkPayConfigs(world, organizationId, payConfigs)
    for (const role of roles) role.appliedTo.push(organizationId)
    if (administrator) addAccount(world, organization, administrator)
    return organization
  }
  // The organization comes first because the merchant needs it as its parent. The pictures are
  // linked to the organization alone.
  const created = create(parent, first)
  linkAttachments(world, created.organizationId, attachments)
  if (merchant) create(created, merchant)
  return done(c)
})
