/*
 * Adds a set of accounts to a world's first merchant and first organization, with roles, ranges,
 * an area abroad and a disabled status that differ between them. It reads the world's cabinets and
 * line groups first, since the ranges are made of their ids, and then adds the accounts one after
 * another.
 */
import { addAccount, type Range, roleIds } from '../../records/accounts'
import { cabinetsOf, lineGroupsOf } from '../../records/cabinets'
import { isMerchant, type OrganizationNode, perWorld } from '../../world'

const { manager, replenisher, supervisor } = roleIds

/** The colleagues in a world's first merchant and first organization. Their numbers end like the world's own. */
perWorld('staff', (world) => {
  // Either may be undefined in a world without such a node; hire then adds nobody for it.
  const merchant = world.organizations.find(isMerchant)
  const group = world.organizations.find((node) => !isMerchant(node))
  const cabinets = cabinetsOf(world).filter((cabinet) => cabinet.merchantId === merchant?.organizationId)
  const groups = lineGroupsOf(world).filter((each) => each.merchantId === merchant?.organizationId)
  // Takes up to five cabinets; a merchant with fewer simply gives a shorter range.
  const fiveCabinets: Range = { type: 'PART_MACHINE', ids: cabinets.slice(0, 5).map((cabinet) => cabinet.machineId) }
  const twoRoutes: Range = { type: 'PART_MACHINE_GROUP', ids: groups.slice(0, 2).map((each) => each.groupId) }
  // Replaces the first three digits: in the world of 13800000002 the prefix 150 gives 15000000002.
  const mainland = (prefix: string) => prefix + world.mobile.slice(3)

  // Does nothing if the organization is missing or the number already has a login, so an existing
  // login is never overwritten. The result may therefore be undefined.
  const hire = (organization: OrganizationNode | undefined, fields: Parameters<typeof addAccount>[2]) =>
    organization && !world.logins.has(fields.mobile) ? addAccount(world, organization, fields) : undefined

  hire(merchant, { mobile: mainland('150'), nickName: '陈嘉禾', roleIds: [manager], email: 'jiahe@example.com' })
  hire(merchant, { mobile: mainland('151'), nickName: '王一鸣', roleIds: [replenisher], range: fiveCabinets })
  hire(merchant, { mobile: mainland('152'), nickName: '李思远', roleIds: [manager, replenisher], range: twoRoutes })
  // A shorter number for an account abroad: 13800000002 loses four digits and gets a 6, which
  // gives 60000002.
  const abroad = { mobile: `6${world.mobile.slice(4)}`, area: 'HK', email: 'kayan@example.com' }
  hire(merchant, { ...abroad, nickName: '何嘉欣', roleIds: [replenisher] })
  const gone = hire(merchant, { mobile: mainland('153'), nickName: '吴迪', roleIds: [replenisher] })
  // The status is set on the record that hire returned, so it must be the stored object and not a
  // copy.
  if (gone) gone.userStatus = 'DISABLED'

  const oneMerchant: Range = { type: 'PART_ORGANIZATION', ids: merchant ? [merchant.organizationId] : [] }
  hire(group, {
    mobile: mainland('155'),
    nickName: '郑雅',
    roleIds: [manager],
    email: 'ya@example.com',
    range: oneMerchant,
  })
  // From the time when an organization's account was given cabinets.
  hire(group, { mobile: mainland('156'), nickName: '冯远山', roleIds: [manager, supervisor], range: fiveCabinets })
})
