/*
 * Reads and changes how an organization operates: its settings, rights, libraries, pay configs and
 * the stock thresholds of its cabinet doors. The checks settingsIn and payConfigsIn serve
 * creations as well as edits. An edit runs in two steps, first checking the whole body and then
 * writing, so that a refusal leaves the world as it was. The threshold is held twice, in the
 * settings and on each door, and the edit decides which doors follow the setting.
 */
import type { Context } from 'hono'
import type {
  DoorThreshold,
  OperateDetail,
  Operation,
  OperationChange,
  OrganizationConfigs,
  PayInfo,
} from '../../../src/api/organizations/operation'
import type { PageQuery, PageResult } from '../../../src/utils/records'
import { apiConfig, area, caller, done, type Env, ok, paged, Refusal } from '../../http'
import { organizationOf } from '../../records/accounts'
import { cabinetsOf } from '../../records/cabinets'
import { librariesOf } from '../../records/libraries'
import { givenRightsOf, idsGrantedBy, menuTrees, rightsWithin } from '../../records/menus'
import { operationOf, type Settings } from '../../records/organizations'
import {
  COMPANY_PAY_INFO_ID,
  canCollect,
  linkPayConfigs,
  type PayConfig,
  PLATFORM_PAY_INFO_ID,
  payConfigsHeldBy,
  payConfigsOf,
} from '../../records/payConfigs'
import { isMerchant, type OrganizationNode, type World } from '../../world'
import { among, grantLibraries, librariesIn, parentOf, rightsIn } from './given'

const { app } = apiConfig

/**
 * These lists are shared by the tables below, so a value added to one becomes valid for each
 * setting that uses it.
 */
const [flag, either, orders] = [
  [true, false],
  [1, 2],
  [0, 1, 2],
]
/**
 * The accepted values of each setting. The threshold takes whole numbers from 0 to 100, which is
 * why its list has 101 entries.
 */
const commonValues = {
  tallyType: either,
  merchantSellComputeRule: either,
  outStorageThreshold: Array.from({ length: 101 }, (_, percent) => percent),
  skuLiquor: flag,
  unFriendLock: flag,
  allowSettleingOrder: orders,
  allowAlipaySettleingOrder: orders,
  allowWechatSettleingOrder: orders,
}
/**
 * Asked of merchants alone; for other organizations these names are not read from the call.
 */
const tallyValues = {
  inventoryTallyType: either,
  usedReplenishment: flag,
  replenishmentType: either,
  tallyPhoto: flag,
  inventoryPhoto: flag,
  inventoryBeforePhoto: flag,
}

/** The settings that a call names, if each has one of its values. */
export function settingsIn({ organizationConfigs: configs, payInfoIds }: Operation, forMerchant: boolean) {
  // Spreading false adds nothing, so a non-merchant is held to the common settings.
  const allowed: Record<string, unknown[]> = { ...commonValues, ...(forMerchant && tallyValues) }
  // Walks the allowed names rather than those sent, so an unknown name is dropped and a missing
  // one is refused, since undefined is in none of the lists. The comparison is strict: 45 passes
  // as a threshold, "45" doesn't.
  const entries = Object.entries(allowed).map(([name, values]) => {
    const value = configs?.[name as keyof OrganizationConfigs]
    if (!values.includes(value)) throw new Refusal(400, `运营设置不正确：${name}`)
    return [name, value]
  })
  // Joining the ids makes this true just when the company config is the sole one chosen; beside a
  // second id the joined text differs. Otherwise thirdMerchantId is left out of the result, so an
  // edit keeps the stored one.
  if (payInfoIds?.join() === COMPANY_PAY_INFO_ID) {
    if (!configs.thirdMerchantId?.trim()) throw new Refusal(400, '公司ID不能为空')
    entries.push(['thirdMerchantId', configs.thirdMerchantId])
  }
  return Object.fromEntries(entries) as Partial<Settings>
}

/**
 * The result follows the order of the ids sent, which a creation relies on when it gives its
 * merchant the first.
 */
export function payConfigsIn(offered: PayConfig[], { payInfoIds }: Operation, forMerchant: boolean) {
  const configs = among(offered, (config) => config.payInfoId, payInfoIds, '支付配置')
  if (forMerchant && configs.length > 1) throw new Refusal(400, '商户只能使用一个支付配置')
  return configs
}

/** Its own, and those of its parent. */
const payConfigsFor = (world: World, { organizationId, parentId }: OrganizationNode) => [
  ...new Set([...payConfigsHeldBy(world, organizationId), ...payConfigsHeldBy(world, parentId)]),
]

const ownCabinets = (world: World, { organizationId }: OrganizationNode) =>
  cabinetsOf(world).filter((cabinet) => cabinet.merchantId === organizationId)

/**
 * A merchant without cabinets passes with whichever config it is given; one cabinet that can't be
 * collected for is enough to refuse.
 */
function refuseUnfit(world: World, organization: OrganizationNode, config: PayConfig) {
  if (!ownCabinets(world, organization).every((cabinet) => canCollect(config, cabinet)))
    throw new Refusal(400, '该商户有刷脸或NFC货柜，不能使用此支付配置')
}

const payInfoOf = ({ payInfoId, payInfoName, payInfoType }: PayConfig): PayInfo => ({
  payInfoId,
  payInfoConfigName: payInfoName,
  payInfoType,
})

function payList(c: Context<Env>, withParents: boolean) {
  const who = caller(c)
  const organization = organizationOf(who, c.req.query('organizationId'))
  // The caller's own organization is shown what it holds, even when the parent's configs are asked
  // for as well.
  const configs =
    withParents && organization !== who.organization
      ? payConfigsFor(who.world, organization)
      : payConfigsHeldBy(who.world, organization.organizationId)
  // Without the query flag this is false, which equals no id, so nothing is filtered out.
  const ignored = c.req.query('ignoreQmvPayInfo') === 'true' && PLATFORM_PAY_INFO_ID
  return ok<PayInfo[]>(c, configs.filter(({ payInfoId }) => payInfoId !== ignored).map(payInfoOf))
}

export const calls = area()
  .get(`${app}/organizationConfigApp/operate`, (c) => {
    const who = caller(c, 'manage_organization_auth')
    const { world } = who
    const organization = organizationOf(who, c.req.query('orgId'))
    const { organizationId } = organization
    const rights = rightsWithin(world, organization)
    // Taken out here and put back below when it has a value, so that the answer has no such key
    // for an organization without a company id.
    const { thirdMerchantId, ...settings } = operationOf(world, organizationId).settings
    return ok<OperateDetail>(c, {
      webPerms: idsGrantedBy(rights, menuTrees.web),
      appPerms: idsGrantedBy(rights, menuTrees.app),
      groupInformationList: librariesOf(world)
        .filter((library) => library.grantedTo.includes(organizationId))
        .map(({ skuGroupId, groupName }) => ({ skuGroupId, groupName })),
      payConfigInfoList: payConfigsHeldBy(world, organizationId).map(payInfoOf),
      configs: { ...settings, ...(thirdMerchantId && { thirdMerchantId }) },
    })
  })

  .post(`${app}/organizationConfigApp/operate`, async (c) => {
    const who = caller(c, 'manage_organization_auth')
    const { world } = who
    const body = await c.req.json<OperationChange>()
    const organization = organizationOf(who, body.orgId)
    const { organizationId } = organization
    const { settings } = operationOf(world, organizationId)
    // A new object, so the stored settings still hold the old threshold while the rest of the body
    // is checked.
    const changed = { ...settings, ...settingsIn(body, isMerchant(organization)) }
    const [before, after] = [settings.outStorageThreshold, changed.outStorageThreshold]
    // A merchant's new threshold also reaches its doors, so the call has to say which of them it
    // is meant for.
    if (isMerchant(organization) && before !== after && !body.updateType) throw new Refusal(400, '请确认阈值的应用范围')

    // Falsy for the caller's own organization and for one whose parent isn't found. Such an
    // organization can change its settings, but a call that also lists menus, libraries or pay
    // configs is refused.
    const parent = organization !== who.organization && parentOf(world, organization)
    if (parent) {
      const rights = rightsIn(world, parent, body.menuIds)
      const libraries = librariesIn(who, body.skuGroupIds)
      const payConfigs = payConfigsIn(payConfigsFor(world, organization), body, isMerchant(organization))
      const held = payConfigsHeldBy(world, organizationId)
      // Configs it already holds aren't tested again, so an unchanged choice can be saved whatever
      // cabinets have come since.
      for (const config of payConfigs) if (!held.includes(config)) refuseUnfit(world, organization, config)
      // The writes start here; a check that can refuse has to stay above, or a failed edit would
      // be half applied.
      givenRightsOf(world).set(organizationId, rights)
      grantLibraries(world, organizationId, libraries)
      linkPayConfigs(world, organizationId, payConfigs)
    } else if ([body.menuIds, body.skuGroupIds, body.payInfoIds].some((ids) => ids?.length > 0)) {
      throw new Refusal(400, '不能修改当前组织自身的权限')
    }

    Object.assign(settings, changed)
    // With a change from 30 to 45, doors at 30 go to 45 and a door set to 20 by itself keeps 20;
    // ALL moves that one too.
    for (const door of ownCabinets(world, organization).flatMap((cabinet) => cabinet.companyMachineStatusVOList))
      if (body.updateType === 'ALL' || door.skuThreshold === before) door.skuThreshold = after
    return done(c)
  })

  .get(`${app}/companyPayApp/getOrganizationPayConfigs`, (c) => payList(c, false))
  .get(`${app}/companyPayApp/getOrganizationPayConfigsNew`, (c) => payList(c, true))

  .get(`${app}/companyMachine/checkOrgPayInfoChange`, (c) => {
    const who = caller(c)
    const { curOrgId, payInfoId = '' } = c.req.query()
    const organization = organizationOf(who, curOrgId)
    // A dry run for a choice not yet saved: the refusal is the answer no, and nothing is changed.
    for (const config of among(payConfigsOf(who.world), (each) => each.payInfoId, [payInfoId], '支付配置'))
      refuseUnfit(who.world, organization, config)
    return done(c)
  })

  .post(`${app}/companyMachine/getCompanyMachineSkuStatusPage`, async (c) => {
    const who = caller(c, 'manage_organization_auth')
    const { orgId, ...paging } = await c.req.json<PageQuery & { orgId: number }>()
    const organization = organizationOf(who, orgId)
    const { outStorageThreshold } = operationOf(who.world, organization.organizationId).settings
    // One row per door that departs from the merchant's setting, flattened before paging, so a
    // page counts doors and not cabinets.
    const rows = ownCabinets(who.world, organization).flatMap(({ machineName, machineCode, doors, ...cabinet }) =>
      cabinet.companyMachineStatusVOList
        .filter((door) => door.skuThreshold !== outStorageThreshold)
        .map((door) => ({
          machineName,
          machineCode,
          doors,
          doorNum: door.doorNum,
          totalStockThreshold: door.skuThreshold,
        })),
    )
    return ok<PageResult<DoorThreshold>>(c, paged(rows, paging))
  })
