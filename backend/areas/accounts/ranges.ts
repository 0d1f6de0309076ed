/*
 * Answers what an account's range covers and what could still be added to it, as pages of cabinets
 * or line groups and as counts. The handlers find the account or organization through the caller,
 * narrow the visible cabinets or groups to those held or not held, and leave the paging to shared
 * code. Nothing is changed here; edits to a range are made by the account calls.
 */
import type { Context } from 'hono'
import type {
  LineGroupCensus,
  LineGroupQuery,
  OrganizationMachineQuery,
  RangeCounts,
  RangeMachine,
} from '../../../src/api/accounts/account'
import type { LineGroup } from '../../../src/api/statistics/statistics'
import type { PageResult } from '../../../src/utils/records'
import { apiConfig, area, type Caller, caller, ok, paged } from '../../http'
import { organizationOf } from '../../records/accounts'
import { type Cabinet, matchesCabinet, visibleCabinets } from '../../records/cabinets'
import { accountOf, cabinetsBelow, cabinetsInRange, groupsOf, idsOfType } from './access'

const { app } = apiConfig

/**
 * The shared end of the cabinet lists: drops the cabinets the client wants left out, applies the
 * search key, cuts each cabinet down to three fields and pages the result.
 */
function cabinetPage(
  c: Context,
  cabinets: Cabinet[],
  query: { machineKeyName?: string } & Parameters<typeof paged>[1],
) {
  // Read from the address even for the POST call. These values are text, which is why machineId is
  // turned into text for the comparison.
  const leftOut = c.req.queries('noMachineIds') ?? []
  const rows = cabinets
    .filter(
      (each) => !leftOut.includes(`${each.machineId}`) && matchesCabinet(each, { machineKey: query.machineKeyName }),
    )
    .map(({ machineId, machineCode, machineName }) => ({ machineId, machineCode, machineName }))
  return ok<PageResult<RangeMachine>>(c, paged(rows, query))
}

/** A cabinet on two routes counts once. */
const censusOf = (who: Caller, groupIds: number[]): LineGroupCensus => ({
  groupCount: groupIds.length,
  machineCount: visibleCabinets(who).filter((cabinet) => cabinet.groupIds.some((id) => groupIds.includes(id))).length,
})

export const calls = area()
  .get(`${app}/companyMachine/queryUserMachinePermiCountNew`, (c) => {
    const who = caller(c, 'account_manage')
    const { account, organization } = accountOf(who, c.req.query('userId'))
    const selectMachineCount = cabinetsInRange(who, organization, account.range).length
    // The range is cut from the same cabinets that are counted here, so the result can't fall
    // below 0: 5 of 12 selected leaves 7.
    const unSelectMachineCount = cabinetsBelow(who, organization).length - selectMachineCount
    return ok<RangeCounts>(c, { selectMachineCount, unSelectMachineCount })
  })
  .get(`${app}/companyMachine/queryUserMachinePermiNew`, (c) => {
    const who = caller(c, 'account_manage')
    const { account, organization } = accountOf(who, c.req.query('userId'))
    return cabinetPage(c, cabinetsInRange(who, organization, account.range), c.req.query())
  })
  .get(`${app}/companyMachine/queryUserUnSelectMachinePermiNew`, (c) => {
    const who = caller(c, 'account_manage')
    // The userId is optional, as an account that is still being created has none; nothing is held
    // then. A range of all cabinets holds no ids either, so every cabinet is on offer.
    const { organizationId, userId } = c.req.query()
    // Line groups end when cabinets are chosen, so their cabinets are on offer too.
    const held = idsOfType(userId ? accountOf(who, userId).account.range : undefined, 'PART_MACHINE')
    const others = cabinetsBelow(who, organizationOf(who, organizationId)).filter(
      (each) => !held.includes(each.machineId),
    )
    return cabinetPage(c, others, c.req.query())
  })
  .post(`${app}/companyMachine/organization`, async (c) => {
    const who = caller(c, 'account_manage')
    const { orgIds, pageNo, ...query } = await c.req.json<OrganizationMachineQuery>()
    // An id finds only cabinets placed directly in that organization. One outside the caller's
    // view finds nothing and isn't refused.
    const cabinets = visibleCabinets(who).filter((each) => orgIds.map(Number).includes(each.organizationId))
    // This body calls the page pageNo, while paged expects pageNum.
    return cabinetPage(c, cabinets, { ...query, pageNum: pageNo })
  })
  .post(`${app}/merchantMachineGroup/getMerchantMachineGroupPageByUserId`, async (c) => {
    const who = caller(c, 'account_manage')
    const { organizationId, userId, groupName, isContain, groupIds, ...paging } = await c.req.json<LineGroupQuery>()
    // Only a range of line groups counts as holding any. For an account with chosen cabinets, or
    // with no userId, this is empty and every group falls on the side not held.
    const held = idsOfType(userId ? accountOf(who, userId).account.range : undefined, 'PART_MACHINE_GROUP')
    // With isContain true the held groups are listed, with false the rest. The comparison is
    // strict, so a missing isContain lists nothing. The groups in groupIds are left out either
    // way.
    const rows = groupsOf(who, organizationOf(who, organizationId))
      .filter(({ groupId }) => held.includes(groupId) === isContain && !groupIds.map(Number).includes(groupId))
      .filter((group) => group.groupName.includes(groupName.trim()))
    return ok<PageResult<LineGroup>>(c, paged(rows, paging))
  })
  .post(`${app}/merchantMachineGroup/getMerchantMachineGroupCensusByUserId`, async (c) => {
    const who = caller(c, 'account_manage')
    const { orgId, userId } = await c.req.json<{ orgId?: number; userId?: number }>()
    // The result isn't used: the census rests on the account's own range, not on orgId.
    organizationOf(who, orgId)
    // An account with a range of another type gets 0 groups and 0 cabinets.
    return ok<LineGroupCensus>(c, censusOf(who, idsOfType(accountOf(who, userId).account.range, 'PART_MACHINE_GROUP')))
  })
  .post(`${app}/merchantMachineGroup/getMerchantMachineGroupCensusByGroupIds`, async (c) => {
    const who = caller(c, 'account_manage')
    const { groupIds } = await c.req.json<{ groupIds: number[] }>()
    // The ids are counted as they were sent, and only cabinets the caller sees enter the other
    // figure.
    return ok<LineGroupCensus>(c, censusOf(who, groupIds.map(Number)))
  })
