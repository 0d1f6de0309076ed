/*
 * Serves the strategies themselves: finding, creating, changing and deleting them, and telling who
 * is editing. Creation takes two calls: addBefore reserves an id for the organization, and the
 * first updateBaseInfo with that id makes the strategy, while later ones change it. Until then
 * strategyOf does not find the id, so brands, prices and scope have to follow the base
 * information. The edit lock is advice for the pages: keepAlive renews it and isMutex reads it,
 * but the changes here do not consult it.
 */
import type { BaseInfo, SkuPolicy } from '../../../src/api/strategies/operationStrategy'
import { chinaText, formatdate } from '../../../src/utils/dates'
import type { PageResult } from '../../../src/utils/records'
import { apiConfig, area, type Caller, done, ok, paged, Refusal } from '../../http'
import { cabinetsOf } from '../../records/cabinets'
import { blankStrategy, coversCabinet, type Strategy, statusOf, strategiesOf } from '../../records/strategies'
import { nextId, perWorld, type World } from '../../world'
import { openStrategyOf, ownStrategies, periodIn, strategist, strategyOf } from './access'
import { merchantsIn } from './scope'

/**
 * In milliseconds. A page has to repeat its keep-alive within this time to go on counting as an
 * editor.
 */
const LOCK_TIME = 15_000

/** Who has said that they are editing, and until when that holds. A colleague never leaves the one that is yet to begin. */
const editorsOf = perWorld('strategyEditors', (world) =>
  strategiesOf(world)
    .filter((strategy) => statusOf(strategy) === 'POLICY_OFF')
    .map(({ skuPolicyId }) => ({ skuPolicyId, userName: '15000000001', until: Number.POSITIVE_INFINITY })),
)

/** Every id ever given out. One that no strategy has used yet names who may. */
const idsOf = perWorld('strategyIds', (world): { id: number; reservedBy?: number }[] =>
  strategiesOf(world).map(({ skuPolicyId }) => ({ id: skuPolicyId })),
)

/**
 * The status is worked out at each read, so it moves on with the clock without a write. scopeType
 * is null until an organization or a cabinet is chosen, even though the strategy holds a value.
 */
const policyOf = (strategy: Strategy): SkuPolicy => ({
  skuPolicyId: strategy.skuPolicyId,
  policyName: strategy.policyName,
  remark: strategy.remark,
  policyType: strategy.policyType,
  status: statusOf(strategy),
  timeType: strategy.period ? 'CUSTOM_TIME' : 'LONG_TIME',
  validTime: strategy.period && chinaText(strategy.period.validTime),
  invalidTime: strategy.period && chinaText(strategy.period.invalidTime),
  scopeType: strategy.organizationIds.length + strategy.machineIds.length > 0 ? strategy.scopeType : null,
  createBy: strategy.createBy,
  createTime: formatdate(strategy.createTime),
})

const cabinetsUnder = (world: World, strategy: Strategy) =>
  cabinetsOf(world).filter((cabinet) => coversCabinet(world, strategy, cabinet))

/**
 * The name must match in full, and an unknown one binds nothing. A scope of organizations is
 * answered from the tree, so a merchant without cabinets counts; a scope of cabinets needs at
 * least one covered cabinet of that merchant.
 */
function bindsMerchant(world: World, strategy: Strategy, merchantName: string) {
  const merchant = world.organizations.find(({ organizationName }) => organizationName === merchantName)
  if (!merchant) return false
  return strategy.scopeType === 'SCOPE_ORGANIZATION'
    ? merchantsIn(world, strategy).includes(merchant)
    : cabinetsUnder(world, strategy).some(({ merchantId }) => merchantId === merchant.organizationId)
}

/**
 * Returns only the four checked fields, so nothing else that was sent reaches the strategy when
 * they are merged in. Lengths count the text as sent, with its outer spaces.
 */
function baseInfoIn(sent: BaseInfo) {
  const { name, policyName, type, policyType, remark, timeType } = sent
  if (!policyName?.trim() || policyName.length > 20 || name !== policyName) throw new Refusal(400, '策略名称不正确')
  if (!remark?.trim() || remark.length > 50) throw new Refusal(400, '描述不正确')
  if (!policyType || type !== policyType || sent.skuType !== 'BARCODE') throw new Refusal(400, '策略类型不正确')
  // For LONG_TIME the period is present but undefined, which is what makes Object.assign clear an
  // earlier period.
  return { policyName, remark, policyType, period: timeType === 'LONG_TIME' ? undefined : periodIn(sent) }
}

function storeBaseInfo(who: Caller, sent: BaseInfo) {
  const { world, account, organization } = who
  // Checked before the reservation is used up, so after a refusal the same id can be sent again.
  const info = baseInfoIn(sent)
  // An id that another organization reserved is not found here; it falls through to openStrategyOf
  // and is refused there as unknown.
  const reserved = idsOf(world).find(
    ({ id, reservedBy }) => id === Number(sent.skuPolicyId) && reservedBy === organization.organizationId,
  )
  if (reserved) {
    // From now on, saving with this id is a change and not a second creation.
    reserved.reservedBy = undefined
    const blank = blankStrategy(organization.organizationId, account.nickName, Date.now())
    strategiesOf(world).push({ skuPolicyId: reserved.id, ...blank, ...info })
    return
  }
  // Passing the type means that a strategy keeps the policyType it was created with.
  const strategy = openStrategyOf(who, sent, info.policyType)
  Object.assign(strategy, info)
  strategy.scopeType = sent.scopeType ?? strategy.scopeType
  // An ended strategy has been refused above, so this can end a running one but not revive one
  // that was terminated.
  strategy.isTerminated = sent.status === 'POLICY_END'
}

export const calls = area()
  .basePath(`${apiConfig.app}/policy`)

  .get('/page', (c) => {
    const who = strategist(c)
    // What is left after the filters are taken out is passed on for paging.
    const { name = '', type, status, merchantName, machineCode, ...paging } = c.req.query()
    // A filter that is absent or empty lets each strategy through. The cabinet code is put in
    // upper case, so qm2000007 finds QM2000007.
    const found = ownStrategies(who).filter(
      (strategy) =>
        strategy.policyName.includes(name.trim()) &&
        (!type || strategy.policyType === type) &&
        (!status || statusOf(strategy) === status) &&
        (!merchantName || bindsMerchant(who.world, strategy, merchantName)) &&
        (!machineCode ||
          cabinetsUnder(who.world, strategy).some((each) => each.machineCode === machineCode.toUpperCase())),
    )
    return ok<PageResult<SkuPolicy>>(c, paged(found.map(policyOf), paging))
  })

  .get('/getDetailById', (c) => ok<SkuPolicy>(c, policyOf(strategyOf(strategist(c), c.req.query()))))

  .post('/addBefore', (c) => {
    const { world, organization } = strategist(c)
    // Counts on from every id given out, including those of deleted strategies and those reserved
    // but not yet used.
    const id = nextId(idsOf(world).map((each) => each.id))
    // The id has to be recorded at once, or the next call could hand out the same one.
    idsOf(world).push({ id, reservedBy: organization.organizationId })
    return ok<{ skuPolicyId: number }>(c, { skuPolicyId: id })
  })

  .post('/updateBaseInfo', async (c) => {
    storeBaseInfo(strategist(c), await c.req.json<BaseInfo>())
    return done(c)
  })

  .get('/del', (c) => {
    const who = strategist(c)
    const all = strategiesOf(who.world)
    // Removes the strategy from the world's own list, as ownStrategies yields a filtered copy.
    // strategyOf throws for an unknown id, so splice is not reached with a failed lookup. An ended
    // strategy can be deleted too.
    all.splice(all.indexOf(strategyOf(who, c.req.query())), 1)
    return done(c)
  })

  .get('/isMutex', (c) => {
    const who = strategist(c)
    const { skuPolicyId } = strategyOf(who, c.req.query())
    // Lapsed entries stay in the list and are merely passed over, so the time has to be compared
    // here.
    const names = editorsOf(who.world)
      .filter((editor) => editor.skuPolicyId === skuPolicyId && editor.until > Date.now())
      .map(({ userName }) => userName)
    // Someone else's name goes first, so that a caller who is also editing still hears of a
    // colleague. Alone, callers get their own number, and null means that nobody is editing.
    return ok<string | null>(c, names.find((name) => name !== who.account.mobile) ?? names[0] ?? null)
  })

  .get('/keepAlive', (c) => {
    const who = strategist(c)
    const { skuPolicyId } = strategyOf(who, c.req.query())
    const [editors, userName, until] = [editorsOf(who.world), who.account.mobile, Date.now() + LOCK_TIME]
    // One entry for each user and strategy is renewed, so repeated keep-alives do not lengthen the
    // list. The deadline is set anew and not added to: a call at second 10 holds until second 25.
    const known = editors.find((editor) => editor.skuPolicyId === skuPolicyId && editor.userName === userName)
    if (known) known.until = until
    else editors.push({ skuPolicyId, userName, until })
    return done(c)
  })
