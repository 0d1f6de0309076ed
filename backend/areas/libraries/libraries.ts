/*
 * Lists, creates, edits and deletes whole libraries. Creation and editing both pass through
 * `describe`, which keeps names unique and at most one default among an owner's libraries. A
 * deletion can be checked beforehand with a call that changes nothing, and the deletion itself
 * runs the same check again where it applies.
 */
import type { SkuGroup } from '../../../src/api/goods/goods'
import type { LibraryChange, LibraryDeletion, NewLibrary, RemovalCheck } from '../../../src/api/libraries/goodsLibrary'
import type { PageResult } from '../../../src/utils/records'
import { apiConfig, area, type Caller, caller, done, ok, paged, Refusal } from '../../http'
import { organizationOf } from '../../records/accounts'
import { cabinetsOf } from '../../records/cabinets'
import { type Library, librariesHeldBy, librariesOf } from '../../records/libraries'
import { isMerchant, perWorld } from '../../world'
import { skuGroupOf } from '../goods/rows'
import { libraryOf, ownLibraryOf, removalCheck } from './access'

/** No id comes twice: a door may go on selling goods of a library that has been deleted. */
const idsOf = perWorld('libraryIds', () => ({ last: 9_000_000 }))

/** Gives the library its name, description and default mark, which it takes from its owner's others. */
function describe(who: Caller, library: Library, fields: Pick<LibraryChange, 'groupName' | 'remark' | 'isDefault'>) {
  // Names need to differ only within one owner. The library itself is left out, so an edit may
  // keep its name.
  const others = librariesOf(who.world).filter(
    (each) => each !== library && each.organizationId === library.organizationId,
  )
  const groupName = fields.groupName?.trim()
  // Both refusals come before anything is changed, so a refused edit leaves this library and its
  // owner's others untouched.
  if (!groupName) throw new Refusal(400, '商品库名称不能为空')
  if (others.some((each) => each.groupName === groupName)) throw new Refusal(400, '商品库名称已存在')
  const isDefault = fields.isDefault === 'IS_DEFAULT'
  // A new default takes the mark from the owner's others. Taking the mark off passes it to no
  // other, so an owner may have no default.
  if (isDefault) for (const each of others) each.isDefault = false
  // The whole description is replaced: a missing remark becomes blank, and without `IS_DEFAULT`
  // the mark is dropped.
  Object.assign(library, { groupName, remark: fields.remark ?? '', isDefault })
}

export const calls = area()
  .basePath(`${apiConfig.app}/skuGroupApp`)

  .get('/getSkuGroupApp', (c) => {
    const who = caller(c)
    const { groupName = '', ...query } = c.req.query()
    const { organizationId } = query.organizationId ? organizationOf(who, query.organizationId) : who.organization
    // As 1 or 0, so that the sort can subtract. A library that was given may be its owner's
    // default, but it doesn't count as one in this list.
    const isDefault = (library: Library) => Number(library.isDefault && library.organizationId === organizationId)
    // The default comes first, then the newest: when both sides give 0 the difference is 0 and
    // `createTime` decides. The filter has already made a new array, so the sort leaves the source
    // in its order.
    const rows = librariesHeldBy(who.world, organizationId)
      .filter((library) => library.groupName.includes(groupName.trim()))
      .sort((a, b) => isDefault(b) - isDefault(a) || b.createTime - a.createTime)
      .map((library) => skuGroupOf(library, organizationId))
    return ok<PageResult<SkuGroup>>(c, paged(rows, query))
  })

  .get('/getSkuGroupBySkuGroupIdApp', (c) => {
    const who = caller(c)
    return ok<SkuGroup>(c, skuGroupOf(libraryOf(who, c.req.query('skuGroupId')), who.organization.organizationId))
  })

  .post('/addSkuGroupApp', async (c) => {
    const who = caller(c, 'goods_library_created')
    const { copyType, copySkuGroupId, ...fields } = await c.req.json<NewLibrary>()
    const { organizationId } = who.organization
    // Holding the source is enough, so a library that was given can be copied too. Goods priced at
    // zero are left behind.
    const copied = copyType ? libraryOf(who, copySkuGroupId).goods.filter(({ price }) => price > 0) : []
    // The counter is raised before use, so a world's first new library gets 9000001. Each copied
    // entry is a new object, so repricing it later leaves the source as it is.
    const library: Library = {
      skuGroupId: ++idsOf(who.world).last,
      organizationId,
      groupName: '',
      remark: '',
      isDefault: false,
      createTime: Date.now(),
      goods: copied.map((each) => ({ ...each, sourceId: Number(copySkuGroupId) })),
      grantedTo: [],
      // A merchant can't bind cabinets, so all of its own are.
      machineIds: cabinetsOf(who.world).flatMap((each) => (each.merchantId === organizationId ? each.machineId : [])),
    }
    // Must run before the push: if the name is refused, no nameless library is left in the world.
    // Only the id has been used up.
    describe(who, library, fields)
    librariesOf(who.world).push(library)
    return ok<number>(c, library.skuGroupId)
  })

  .put('/updateSkuGroupApp', async (c) => {
    const who = caller(c)
    const change = await c.req.json<LibraryChange>()
    describe(who, ownLibraryOf(who, change.skuGroupId), change)
    return done(c)
  })

  .delete('/groupCheckoutDelApp', async (c) => {
    const who = caller(c, 'goods_library_delete')
    const { skuGroupIdList } = await c.req.json<LibraryDeletion>()
    // Without a list of goods, anything on sale from the library makes the answer
    // `IS_ON_LINE_SKU`.
    return ok<RemovalCheck>(c, removalCheck(who, ownLibraryOf(who, skuGroupIdList[0])))
  })

  .delete('/delSkuGroupApp', async (c) => {
    const who = caller(c, 'goods_library_delete')
    const { skuGroupIdList } = await c.req.json<LibraryDeletion>()
    const library = ownLibraryOf(who, skuGroupIdList[0])
    // A merchant may delete a library that its doors still sell from. For others the check is made
    // again here, since goods may have gone on sale after the earlier answer.
    const mayGo = isMerchant(who.organization) || removalCheck(who, library).remindDel === 'IS_SUCCESS'
    const all = librariesOf(who.world)
    // The search is by object, so `librariesHeldBy` has to hand out the stored libraries
    // themselves. For a copy `indexOf` would give -1, and `splice` would remove the last library
    // instead.
    if (mayGo) all.splice(all.indexOf(library), 1)
    // A library in use is answered with `false`, not with an error.
    return ok<boolean>(c, mayGo)
  })
