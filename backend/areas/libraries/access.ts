import type { Numeric } from '../../../src/utils/records'
import { type Caller, Refusal } from '../../http'
import { type Cabinet, cabinetsOf } from '../../records/cabinets'
import { type Library, librariesHeldBy } from '../../records/libraries'

/** One that the caller's organization owns or was given. */
export function libraryOf({ world, organization }: Caller, skuGroupId?: Numeric | null) {
  const library = librariesHeldBy(world, organization.organizationId).find(
    (each) => each.skuGroupId === Number(skuGroupId),
  )
  if (!library) throw new Refusal(400, '商品库不存在')
  return library
}

export function ownLibraryOf(who: Caller, skuGroupId?: Numeric | null) {
  const library = libraryOf(who, skuGroupId)
  if (library.organizationId !== who.organization.organizationId) throw new Refusal(400, '只能修改本组织创建的商品库')
  return library
}

/** The doors that sell goods put on sale from the library, each with the ids of these. */
export const salesFrom = ({ skuGroupId }: Library, cabinets: Cabinet[]) =>
  cabinets
    .flatMap((cabinet) => cabinet.companyMachineStatusVOList.map((door) => ({ cabinet, door })))
    .map((shelf) => ({
      ...shelf,
      skuIds: shelf.door.shelf.flatMap((each) => (each.skuGroupId === skuGroupId ? each.goods.skuId : [])),
    }))
    .filter(({ skuIds }) => skuIds.length > 0)

/** Answers the check before a removal of these goods, or of the whole library. */
export function removalCheck(who: Caller, library: Library, skuIds?: number[]) {
  const onSale = salesFrom(library, cabinetsOf(who.world)).flatMap((door) => door.skuIds)
  return { remindDel: onSale.some((skuId) => skuIds?.includes(skuId) ?? true) ? 'IS_ON_LINE_SKU' : 'IS_SUCCESS' }
}
