/*
 * Lists, adds, changes and deletes the entries that put one barcode on a cabinet's white list for
 * a period. A route first resolves the caller through keeper, then works on the array from
 * whiteListOf, which is edited in place; ownEntries narrows it to the caller's organization. Add
 * and update both pass the body through termsIn, which checks it before anything is written.
 * Update and delete find their entries through entryOf.
 */
import type { Context } from 'hono'
import type { WhiteListEntry as Row, WhiteListChange } from '../../../src/api/strategies/whiteList'
import { chinaText } from '../../../src/utils/dates'
import type { PageResult } from '../../../src/utils/records'
import { apiConfig, area, type Caller, done, type Env, ok, paged, Refusal } from '../../http'
import { cabinetsOf, visibleCabinets } from '../../records/cabinets'
import { FIRST_WHITE_LIST_ID, type WhiteListEntry, whiteListOf } from '../../records/strategies'
import { nextId } from '../../world'
import { periodIn, topCaller } from './access'
import { matchesRule, policySkuOf, ruleIn } from './priceRules'

const keeper = (c: Context<Env>) => topCaller(c, 'index_white_list')

const ownEntries = ({ world, organization }: Caller) =>
  whiteListOf(world).filter(({ organizationId }) => organizationId === organization.organizationId)

const hasLapsed = ({ invalidTime }: WhiteListEntry) => invalidTime < Date.now()

/**
 * A lapsed entry is refused like a missing one, so it is still listed but can no longer be changed
 * or deleted. The result is the stored object, not a copy: update writes to it, and termsIn
 * recognises it by identity.
 */
function entryOf(who: Caller, id: number | string) {
  const entry = ownEntries(who).find((each) => each.skuPolicyMachineSkuExtId === Number(id))
  if (!entry || hasLapsed(entry)) throw new Refusal(400, '白名单不存在或已失效')
  return entry
}

/** A cabinet is named by its whole code, or by a door's shopping code. It has one rule for a barcode at a time. */
function termsIn(who: Caller, sent: WhiteListChange, edited?: WhiteListEntry) {
  const code = sent.machineCode.trim().toUpperCase()
  const cabinet = visibleCabinets(who).find(({ machineCode, companyMachineStatusVOList: doors }) =>
    [machineCode, ...doors.map(({ qrcode }) => qrcode)].some((each) => each.toUpperCase() === code),
  )
  if (!cabinet) throw new Refusal(400, '货柜不存在')
  const terms = { machineId: cabinet.machineId, ...ruleIn(who, sent), ...periodIn(sent) }
  // Both ends of a period count. An entry from 100 to 200 clashes with terms from 200 to 300,
  // since 100 <= 300 and 200 <= 200. The edited entry is left out, or an update that keeps part of
  // its old period would clash with itself.
  const overlaps = ownEntries(who)
    .filter((entry) => entry !== edited && entry.machineId === terms.machineId && entry.barcode === terms.barcode)
    .some((entry) => entry.validTime <= terms.invalidTime && terms.validTime <= entry.invalidTime)
  if (overlaps) throw new Refusal(400, '该货柜的此商品在该时段已有白名单')
  return terms
}

export const calls = area()
  .basePath(`${apiConfig.app}/policyExt`)

  .get('/selectPage', (c) => {
    const who = keeper(c)
    const key = c.req.query('appSearchKey')?.trim() ?? ''
    const rows = ownEntries(who).flatMap((entry): Row[] => {
      const cabinet = cabinetsOf(who.world).find(({ machineId }) => machineId === entry.machineId)
      // One match is enough, in the cabinet's code or in the rule. If the cabinet is not found,
      // the rule alone decides.
      if (!cabinet?.machineCode.includes(key.toUpperCase()) && !matchesRule(entry, key)) return []
      return [
        {
          ...policySkuOf(c, entry),
          skuPolicyMachineSkuExtId: entry.skuPolicyMachineSkuExtId,
          status: hasLapsed(entry) ? 'INVALID' : 'NORMAL',
          machineCode: cabinet?.machineCode,
          machineName: cabinet?.machineName || null,
          validTime: chinaText(entry.validTime),
          invalidTime: chinaText(entry.invalidTime),
        },
      ]
    })
    return ok<PageResult<Row>>(c, paged(rows, c.req.query()))
  })

  .post('/add', async (c) => {
    const who = keeper(c)
    const terms = termsIn(who, await c.req.json<WhiteListChange>())
    const all = whiteListOf(who.world)
    // Ids are counted over the entries of the whole list, not just the caller's; the first id
    // keeps the argument filled while the list is empty.
    const id = nextId([FIRST_WHITE_LIST_ID, ...all.map((entry) => entry.skuPolicyMachineSkuExtId)])
    all.unshift({ skuPolicyMachineSkuExtId: id, organizationId: who.organization.organizationId, ...terms })
    return done(c)
  })

  .post('/update', async (c) => {
    const who = keeper(c)
    const body = await c.req.json<WhiteListChange & { skuPolicyExtId: number }>()
    const entry = entryOf(who, body.skuPolicyExtId)
    // termsIn finishes before Object.assign starts, so a refusal leaves the entry as it was.
    Object.assign(entry, termsIn(who, body, entry))
    return done(c)
  })

  .post('/delBatch', async (c) => {
    const who = keeper(c)
    const { batchIds } = await c.req.json<{ batchIds: number[] }>()
    if (batchIds.length === 0) throw new Refusal(400, '请选择要删除的白名单')
    const all = whiteListOf(who.world)
    // All ids are looked up before the first splice, so one bad id deletes nothing. The Set drops
    // repeats: for an entry already removed indexOf gives -1, and splice(-1, 1) would delete the
    // last entry of the list.
    for (const entry of new Set(batchIds.map((id) => entryOf(who, id)))) all.splice(all.indexOf(entry), 1)
    return done(c)
  })
