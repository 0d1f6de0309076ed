import { Refusal } from '../refusal'
import type { World } from '../world'
import type { Caller } from './accounts'
import type { Cabinet, Door, ShelfGoods } from './cabinets'
import { allGoods, type Goods } from './goods'
import { changeDoorGoods, type GoodsChange } from './ledger'
import { librariesFor, librariesOf } from './libraries'
import { inForceAt, isWhiteList, type PriceRule, type Strategy } from './strategies'

// What a door may sell. Every check, and every change that follows one, is judged here.

export interface Shelf {
  cabinet: Cabinet
  door: Door
}

/** A goods as a door is to sell it, whether it does already or not. */
export type Offer = Omit<ShelfGoods, 'stock'>

/** How many different goods a door holds. */
export const placesAt = ({ cabinet }: Shelf) => (cabinet.doors > 1 ? 20 : 30)

/** Each of these is packed like the next goods of the catalogue. No seeded shelf holds two neighbours. */
const LIKE_THE_NEXT = [1001, 1002, 1004, 1008, 1009, 1013, 1019, 1020, 1026, 1029, 1035, 1039]

const lookAlikes = allGoods.flatMap((one, index) => {
  const other = allGoods[index + 1]
  return other && LIKE_THE_NEXT.includes(one.skuId) ? [{ one, other }] : []
})

/** The pairs among these goods that the cameras would confuse. */
export const exclusivePairs = (skuIds: number[]) =>
  lookAlikes.filter(({ one, other }) => skuIds.includes(one.skuId) && skuIds.includes(other.skuId))

export const onShelf = (door: Door, { skuId }: Goods) => door.shelf.find(({ goods }) => goods.skuId === skuId)

const goodsAfter = (door: Door, offers: Offer[]) =>
  [...door.shelf, ...offers.filter(({ goods }) => !onShelf(door, goods))].map(({ goods }) => goods)

const allows = ({ policyDetailType, fixPrice, minPrice, maxPrice }: PriceRule, price: number) =>
  policyDetailType === 'FIXED_PRICE' ? price === fixPrice : price >= minPrice && (!maxPrice || price <= maxPrice)

function brokenPriceRules(strategies: Strategy[], { goods, price }: Offer) {
  const rules = strategies.flatMap((strategy) =>
    strategy.prices.filter(({ barcode }) => barcode === goods.barcode).map((rule) => ({ goods, strategy, rule })),
  )
  const white = rules.filter(({ strategy }) => isWhiteList(strategy))
  return (white.length > 0 ? white : rules).filter(({ rule }) => !allows(rule, price))
}

function leavesRoom({ brands }: Strategy, sold: Goods[], places: number) {
  const others = sold.filter(({ skuBrand }) => !brands.some(({ brandName }) => brandName === skuBrand))
  return brands.length === 0 || others.length <= places - brands.reduce((sum, { brandNum }) => sum + brandNum, 0)
}

/** What speaks against selling these goods at the door, besides what it sells already. */
export function breachesAt(world: World, shelf: Shelf, offers: Offer[]) {
  const { cabinet, door } = shelf
  const strategies = inForceAt(world, cabinet)
  const holds = (libraries: { goods: { goods: Goods }[] }[], { skuId }: Goods) =>
    libraries.some((library) => library.goods.some(({ goods }) => goods.skuId === skuId))
  // A goods that stays with its library is only re-priced, whatever has become of that library.
  const taken = offers.filter(({ goods, skuGroupId }) => onShelf(door, goods)?.skuGroupId !== skuGroupId)
  const sourceOf = (offer: Offer) => librariesOf(world).filter(({ skuGroupId }) => skuGroupId === offer.skuGroupId)
  const dropped = taken.filter((offer) => !holds(sourceOf(offer), offer.goods))
  const outside = taken.filter((offer) => !dropped.includes(offer) && !holds(librariesFor(world, cabinet), offer.goods))
  return {
    ...shelf,
    reserves: strategies.filter((strategy) => !leavesRoom(strategy, goodsAfter(door, offers), placesAt(shelf))),
    prices: offers.flatMap((offer) => brokenPriceRules(strategies, offer)),
    /** Goods that the library named no longer has. */
    dropped: dropped.map(({ goods }) => goods),
    /** Goods that none of the cabinet's libraries has. */
    outside: outside.map(({ goods }) => goods),
  }
}

export type Breaches = ReturnType<typeof breachesAt>

/** A door whose lock doesn't report closed takes no new list of goods. */
export function requireReady({ door }: Shelf) {
  if (door.machineException.includes('MACHINE-DOOR-OPEN-LOCK-DOWN-EXCEPTION'))
    throw new Refusal(400, '柜门状态异常，暂不能修改在售商品')
}

/** Refuses what may not be sold there, as a client that skipped its checks would be refused. */
export function requireSaleable(world: World, shelf: Shelf, offers: Offer[]) {
  requireReady(shelf)
  const sold = goodsAfter(shelf.door, offers)
  const { reserves, prices, dropped, outside } = breachesAt(world, shelf, offers)
  if (sold.length > placesAt(shelf)) throw new Refusal(400, '商品数量已超出货柜可上架数量')
  if (exclusivePairs(sold.map(({ skuId }) => skuId)).length > 0) throw new Refusal(400, '存在互斥商品')
  if (reserves.length + prices.length > 0) throw new Refusal(400, '不符合商品运营策略')
  if (dropped.length + outside.length > 0) throw new Refusal(400, '商品不在货柜的商品库中')
}

/** Puts the goods on sale, all or none. One that the door sells already takes the new terms and keeps its stock. */
export function putOnSale(who: Caller, shelf: Shelf, offers: Offer[]) {
  requireSaleable(who.world, shelf, offers)
  const changes = offers.map(
    ({ goods, ...terms }): GoodsChange =>
      onShelf(shelf.door, goods)
        ? { type: 'UPDATE', skuId: goods.skuId, ...terms }
        : { type: 'PUT_AWAY', goods, ...terms },
  )
  changeDoorGoods(who, shelf, changes)
}
