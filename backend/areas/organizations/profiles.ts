/*
 * Checks, stores and serves what an organization tells about itself. The name lives on the
 * organization's node, the rest in a map of profiles by organization id, and the detail route
 * joins the two. nameIn and profileIn turn a request body into values fit to store or throw a
 * Refusal, so a handler has to run them before its first write.
 */
import type { BasicInfo, OrganizationDetail } from '../../../src/api/organizations/organizationSetup'
import { apiConfig, area, type Caller, caller, done, ok, Refusal, signedIn } from '../../http'
import { callerIn, organizationOf } from '../../records/accounts'
import { cabinetsOf } from '../../records/cabinets'
import { regionPath } from '../../records/regions'
import { isMerchant, type OrganizationNode, perWorld } from '../../world'
import { rolesToHandDown } from './given'
import { attachmentsIn, linkAttachments } from './licences'

const { app } = apiConfig

type Profile = Omit<BasicInfo, 'organizationName' | 'companyId' | 'businessCertAttachmentIds'>

/** By organization id. Only a company's top has filled in what is optional. */
export const profilesOf = perWorld('profiles', ({ organizations, mobile }) => {
  // The region is kept as one code only; the detail route works out the whole path from it.
  const optional = { organizationDesc: '智能货柜运营', regionId: '330106', detailAddress: '文三路 88 号 6 楼' }
  const profileOf = (node: OrganizationNode): Partial<Profile> => ({
    contactName: '沈立',
    contactTel: mobile,
    ...(isMerchant(node) && { customTel: '400-820-1234' }),
    ...(node.organizationLevel === 1 && optional),
  })
  return new Map(organizations.map((node) => [node.organizationId, profileOf(node)]))
})

/** No two of a company share a name. `own` is the organization that wants it, if that exists already. */
export function nameIn({ world, organization }: Caller, text = '', own?: OrganizationNode) {
  // The name is trimmed before it is measured and compared, so spaces alone count as no name and "
  // A " clashes with "A".
  const name = text.trim()
  if (!name || name.length > 20) throw new Refusal(400, '名称须为1-20个字符')
  // Leaving out `own` lets an organization be saved again under the name it already has.
  const others = world.organizations.filter((node) => node !== own && node.companyId === organization.companyId)
  if (others.some((node) => node.organizationName === name)) throw new Refusal(400, '该名称已经存在')
  return name
}

/**
 * Copies field by field, so that whatever else the body holds, such as ids or the name, does not
 * end up in the stored profile.
 */
export function profileIn(body: Profile, forMerchant: boolean): Profile {
  const { organizationDesc, regionId, detailAddress, contactName, contactTel, contactArea, customTel, customArea } =
    body
  if (!contactName?.trim() || !contactTel) throw new Refusal(400, '负责人及其电话不能为空')
  if (forMerchant && !customTel) throw new Refusal(400, '客服电话不能为空')
  // A region is optional, but one that is given has to lead to a known path.
  if (regionId && regionPath(regionId).length === 0) throw new Refusal(400, '所在省市区不正确')
  return { organizationDesc, regionId, detailAddress, contactName, contactTel, contactArea, customTel, customArea }
}

export const calls = area()
  .get(`${app}/organizationApp/findOrganizationById`, (c) => {
    const who = caller(c)
    const hasRole = rolesToHandDown(who.world, organizationOf(who, c.req.query('orgId'))).length > 0
    return ok<{ hasRole: boolean }>(c, { hasRole })
  })

  .post(`${app}/organizationApp/preCheckOrganizationByStep`, async (c) => {
    const who = caller(c, 'add_organization_auth')
    // No organization is passed as `own`, since the new one does not exist yet: every name in the
    // company counts as taken.
    nameIn(who, (await c.req.json<BasicInfo>()).organizationName)
    return done(c)
  })

  .get(`${app}/organizationApp/getOrganizationDetail`, (c) => {
    const who = caller(c)
    const id = c.req.query('id')
    // A notice may be of any organization that its reader works in, also in another company.
    const own = who.world.organizations.find(
      (node) => String(node.organizationId) === id && callerIn(signedIn(c), node),
    )
    // parentId is split off to keep it out of the answer.
    const { parentId, ...organization } = own ?? organizationOf(who, id)
    const { regionId, ...profile } = profilesOf(who.world).get(organization.organizationId) ?? {}
    const address = regionPath(regionId).map((region) => Number(region.regionCode))
    // The node's fields are spread after the profile's and win where both have one. The stored
    // regionId is replaced by address, the region codes along its path as numbers.
    return ok<OrganizationDetail>(c, { ...profile, ...organization, address })
  })

  .post(`${app}/organizationApp/edit`, async (c) => {
    const who = caller(c, 'manage_organization_auth')
    const { world } = who
    const body = await c.req.json<BasicInfo & { organizationId: number }>()
    const organization = organizationOf(who, body.organizationId)
    const { organizationId } = organization
    // Name and profile are both checked before anything is written, so a refusal by either leaves
    // the organization as it was.
    const name = nameIn(who, body.organizationName, organization)
    const profile = profileIn(body, isMerchant(organization))
    linkAttachments(world, organizationId, attachmentsIn(world, body.businessCertAttachmentIds, organizationId))
    // The profile is replaced whole: an optional field that the body leaves out is gone
    // afterwards.
    profilesOf(world).set(organizationId, profile)
    organization.organizationName = name
    // Cabinets carry their own copy of the organization's name, which would go stale if it were
    // not changed along.
    for (const cabinet of cabinetsOf(world))
      if (cabinet.organizationId === organizationId) cabinet.organizationName = name
    return done(c)
  })
