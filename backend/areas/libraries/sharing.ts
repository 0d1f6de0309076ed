/*
 * Gives libraries to organizations and binds cabinets to them, and takes both back. Each side has
 * a pair of pages, split by a flag, that show what is in and what could be added. `grantIn` and
 * `bindingIn` read a request and look up its records without changing any, and the handlers then
 * write to `grantedTo` and `machineIds`. Binding depends on the grant, so withdrawing a grant also
 * unbinds the cabinets.
 */
import type { Context } from 'hono'
import type {
  Binding,
  CabinetQuery,
  Grant,
  LibraryCabinet,
  LibraryOrganization,
} from '../../../src/api/libraries/goodsLibrary'
import type { PageResult } from '../../../src/utils/records'
import { asOrganization, cabinetOf } from '../../cabinetAccess'
import { apiConfig, area, caller, done, ok, paged, Refusal } from '../../http'
import { organizationOf } from '../../records/accounts'
import { type Cabinet, cabinetsOf, matchesCabinet, visibleCabinets } from '../../records/cabinets'
import { dictionaries } from '../../records/dictionaries'
import { changeDoorGoods } from '../../records/ledger'
import type { Library } from '../../records/libraries'
import { isMerchant } from '../../world'
import { libraryOf, salesFrom } from './access'

// Who may use a library: the organizations that were given it, and of their cabinets those that are bound to it.

const sharer = (c: Context) => asOrganization(caller(c, 'goods_library_organization'))

/**
 * `holding` picks the side: the other filters are the same, so the two pages split the
 * organizations that the caller sees between them. The caller's own is on neither.
 */
function organizationPage(c: Context, holding: boolean) {
  const who = sharer(c)
  const { skuGroupId, organizationName = '', ...paging } = c.req.query()
  const library = libraryOf(who, skuGroupId)
  const { organizations } = who.world
  const rows = organizations
    .filter((node) => node !== who.organization && who.sees(node.organizationId))
    .filter((node) => library.grantedTo.includes(node.organizationId) === holding)
    .filter((node) => node.organizationName.includes(organizationName.trim()))
    .map((node) => ({
      organizationId: node.organizationId,
      organizationName: node.organizationName,
      organizationDesc: `隶属于${organizations.find((each) => each.organizationId === node.parentId)?.organizationName}`,
      organizationInType: isMerchant(node) ? '商户' : '组织',
    }))
  // With no rows the answer is an empty object, not a page with an empty list.
  return ok<PageResult<LibraryOrganization>>(c, rows.length > 0 ? paged(rows, paging) : {})
}

/**
 * Shared by the grant, the check and the withdrawal. `isInUse` is true as soon as one door in the
 * chosen organizations sells goods from the library.
 */
async function grantIn(c: Context) {
  const who = sharer(c)
  const grant = await c.req.json<Grant>()
  const library = libraryOf(who, grant.skuGroupId)
  const organizations = grant.organizationIds.map((id) => organizationOf(who, id))
  if (organizations.includes(who.organization)) throw new Refusal(400, '只能选择下级组织')
  const ids = organizations.map((node) => node.organizationId)
  // Only cabinets placed directly in a chosen organization count. Those of an organization below
  // it are left out unless its id is in the list too.
  const cabinets = cabinetsOf(who.world).filter((cabinet) => ids.includes(cabinet.organizationId))
  return { library, ids, cabinets, isInUse: salesFrom(library, cabinets).length > 0 }
}

/**
 * The owner needs no grant for its own cabinets, and any other organization must be in
 * `grantedTo`.
 */
const mayBind = (library: Library, { organizationId }: Cabinet) =>
  library.organizationId === organizationId || library.grantedTo.includes(organizationId)

/**
 * Changes only the list of bound cabinets. Goods already on a shelf stay there, and cabinets that
 * weren't bound are passed over.
 */
function unbind(library: Library, cabinets: Cabinet[]) {
  library.machineIds = library.machineIds.filter((id) => !cabinets.some(({ machineId }) => machineId === id))
}

/**
 * A cabinet that may not be bound appears on neither page, whatever `bound` is. With no rows the
 * answer is null.
 */
async function cabinetPage(c: Context, bound: boolean) {
  const who = sharer(c)
  const query = await c.req.json<CabinetQuery>()
  const library = libraryOf(who, query.skuGroupId)
  const rows = visibleCabinets(who)
    .filter((cabinet) => mayBind(library, cabinet) && library.machineIds.includes(cabinet.machineId) === bound)
    .filter((cabinet) => matchesCabinet(cabinet, { machineKey: query.machineCode }))
    .map(({ machineId, machineName, machineCode, sceneType }) => ({
      machineId,
      machineName,
      machineCode,
      sceneName: dictionaries.machine_sence_type[sceneType],
    }))
  return ok<PageResult<LibraryCabinet> | null>(c, rows.length > 0 ? paged(rows, query) : null)
}

/**
 * `sync` matters only to the removal, and the call that adds cabinets doesn't read it.
 */
async function bindingIn(c: Context) {
  const who = sharer(c)
  const { skuGroupId, machineIds, sync } = await c.req.json<Binding & { sync?: boolean }>()
  return { who, library: libraryOf(who, skuGroupId), cabinets: machineIds.map((id) => cabinetOf(who, id)), sync }
}

export const calls = area()
  .basePath(apiConfig.app)

  .get('/skuGroupApp/getOrganizationInGroupApp', (c) => organizationPage(c, true))

  .get('/skuGroupApp/getOrganizationNotInGroupApp', (c) => organizationPage(c, false))

  .post('/skuGroupApp/skuGroupToOrganizationApp', async (c) => {
    const { library, ids } = await grantIn(c)
    // The set drops ids that were already there, so giving a library twice changes nothing.
    library.grantedTo = [...new Set([...library.grantedTo, ...ids])]
    return ok<boolean>(c, true)
  })

  .post('/skuGroupApp/delSkuGroupToOrganizationCheckoutApp', async (c) => ok<boolean>(c, !(await grantIn(c)).isInUse))

  .post('/skuGroupApp/delSkuGroupToOrganizationApp', async (c) => {
    const { library, ids, cabinets, isInUse } = await grantIn(c)
    // Comes before both changes. The organizations are judged together: if one of three is still
    // selling, none of them loses the library.
    if (isInUse) throw new Refusal(400, '该组织下有货柜已上架该商品库中的商品')
    library.grantedTo = library.grantedTo.filter((id) => !ids.includes(id))
    // Ids left in `machineIds` would make these cabinets count as bound again as soon as the
    // library was given anew.
    unbind(library, cabinets)
    return done(c)
  })

  .post('/skuGroupMachineApp/page', (c) => cabinetPage(c, true))

  .post('/skuGroupMachineApp/queryNotRelatedMachine', (c) => cabinetPage(c, false))

  .post('/skuGroupMachineApp/add', async (c) => {
    const { library, cabinets } = await bindingIn(c)
    // One cabinet that may not be bound stops the whole request, before any is added.
    if (!cabinets.every((cabinet) => mayBind(library, cabinet))) throw new Refusal(400, '货柜所属组织没有该商品库')
    library.machineIds = [...new Set([...library.machineIds, ...cabinets.map(({ machineId }) => machineId)])]
    return ok<boolean>(c, true)
  })

  .post('/skuGroupMachineApp/remove', async (c) => {
    const { who, library, cabinets, sync } = await bindingIn(c)
    unbind(library, cabinets)
    // `salesFrom` reads the shelves, not the bindings, so it still finds the goods after the
    // unbinding. A door that sells 1001 and 1002 from this library gets one call with two
    // `SOLD_OUT` changes, and its goods from other libraries aren't named.
    for (const { skuIds, ...shelf } of sync ? salesFrom(library, cabinets) : [])
      changeDoorGoods(
        who,
        shelf,
        skuIds.map((skuId) => ({ type: 'SOLD_OUT', skuId })),
      )
    return ok<boolean>(c, true)
  })
