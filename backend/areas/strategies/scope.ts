/*
 * Shows and changes where a strategy applies, which is either a set of organizations or a set of
 * single cabinets. The strategy keeps only ids, and names are looked up from the world at each
 * read. Writes put each id sent through organizationOf or cabinetOf and refuse an empty list
 * before they store anything.
 */
import type { Context } from 'hono'
import type { ScopeMachines } from '../../../src/api/accounts/account'
import type { PolicyScopeMachine, PolicyScopeMerchant } from '../../../src/api/strategies/operationStrategy'
import type { PageQuery, PageResult } from '../../../src/utils/records'
import { cabinetOf } from '../../cabinetAccess'
import { apiConfig, area, done, type Env, ok, Refusal } from '../../http'
import { organizationOf } from '../../records/accounts'
import { type Cabinet, matchesCabinet, visibleCabinets } from '../../records/cabinets'
import type { Strategy } from '../../records/strategies'
import { isMerchant, subtree, type World } from '../../world'
import { counted, type OfPolicy, openStrategyOf, strategist, strategyOf } from './access'

/** The chosen ones, and all below a chosen organization. */
export function merchantsIn(world: World, { organizationIds }: Strategy) {
  const chosen = world.organizations.filter(({ organizationId }) => organizationIds.includes(organizationId))
  // Choosing both an organization and one below it yields the lower one twice, hence the set.
  // Organizations that are not merchants are walked through but not returned.
  return [...new Set(chosen.flatMap((node) => subtree(world, node)))].filter(isMerchant)
}

/**
 * An absent id, as for an organization without a parent, finds no name and gives undefined.
 */
const nameOf = (world: World, id?: number) =>
  world.organizations.find(({ organizationId }) => organizationId === id)?.organizationName

/** The pickers send their search text as `machineCode`. */
async function cabinetPage(c: Context<Env>, isInScope: boolean) {
  const who = strategist(c)
  const body = await c.req.json<PageQuery & OfPolicy & { machineKey?: string; machineCode?: string }>()
  // The strategy need not be open, so the scope of an ended one can still be read.
  const { machineIds } = strategyOf(who, body)
  const rowOf = ({ machineId, machineCode, machineName, organizationId }: Cabinet) => ({
    machineId,
    machineCode,
    machineName: machineName || null,
    organizationName: nameOf(who.world, organizationId),
  })
  // Cabinets in scope and the rest split what the caller can see between the two pickers. A
  // cabinet in scope that the caller cannot see shows up in neither.
  const found = visibleCabinets(who)
    .filter(({ machineId }) => machineIds.includes(machineId) === isInScope)
    .filter((cabinet) => matchesCabinet(cabinet, { machineKey: body.machineKey ?? body.machineCode }))
  return counted(found.map(rowOf), body)
}

/**
 * Hands the ids back so that the check can stand right where they are stored or merged.
 */
function requireSome(ids: number[]) {
  if (ids.length === 0) throw new Refusal(400, '应用范围不能为空')
  return ids
}

export const calls = area()
  .basePath(`${apiConfig.app}/policyScope`)

  .post('/selectOrganizationPage', async (c) => {
    const who = strategist(c)
    const body = await c.req.json<PageQuery & OfPolicy & { merchantName: string }>()
    // Lists the merchants that the choice leads to, including those below a chosen organization.
    // An empty search text matches all of them.
    const rows = merchantsIn(who.world, strategyOf(who, body))
      .filter((node) => node.organizationName.includes(body.merchantName.trim()))
      .map((node) => ({
        merchantId: node.organizationId,
        merchantName: node.organizationName,
        level: node.organizationLevel,
        upOrganizationName: nameOf(who.world, node.parentId),
      }))
    return ok<PageResult<PolicyScopeMerchant>>(c, counted(rows, body))
  })

  .get('/selectOrganizationList', (c) => {
    const { organizationIds } = strategyOf(strategist(c), c.req.query())
    // Gives the organizations as they were chosen, without those below them.
    const rows = organizationIds.map((organizationId) => ({ organizationId }))
    return ok<{ organizationId: number }[]>(c, rows)
  })

  .post('/selectMachinePage', async (c) => ok<PageResult<PolicyScopeMachine>>(c, await cabinetPage(c, true)))
  .post('/machinePageRight', async (c) => ok<ScopeMachines>(c, await cabinetPage(c, true)))
  .post('/machinePageLeft', async (c) => ok<ScopeMachines>(c, await cabinetPage(c, false)))

  // Which of the two lists counts is part of the base information, and these calls leave it alone.

  .post('/updateOrganizationList', async (c) => {
    const who = strategist(c)
    const body = await c.req.json<OfPolicy & { organizationIdList: number[] }>()
    // The lookup runs over the whole list first, so an id that it refuses leaves the old scope as
    // it was.
    const ids = body.organizationIdList.map((id) => organizationOf(who, id).organizationId)
    // Replaces the old choice and does not add to it. The left side is evaluated first, so an
    // ended strategy is reported before an empty list.
    openStrategyOf(who, body).organizationIds = requireSome(ids)
    return done(c)
  })

  .post('/addMachineList', async (c) => {
    const who = strategist(c)
    const body = await c.req.json<OfPolicy & { machineIdList: number[]; override?: boolean }>()
    const strategy = openStrategyOf(who, body)
    // The ids sent must not be empty, even if the strategy has cabinets already or override is
    // set, so this call cannot clear a scope.
    const ids = requireSome(body.machineIdList.map((id) => cabinetOf(who, id).machineId))
    // With 1 and 2 in scope, sending 2 and 3 gives 1, 2, 3, or just 2 and 3 with override.
    strategy.machineIds = [...new Set([...(body.override ? [] : strategy.machineIds), ...ids])]
    return done(c)
  })
