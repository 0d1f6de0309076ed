// What an amendment charges and pays back, gathered and judged before anything of it is booked.
import { Refusal } from '../../http'
import { charge, itemsOf, type NewItem, nextSubOrderId, numbered, refund, unitsAmong } from '../../records/orderBook'
import type { Item, Order } from '../../records/orders'
import { goodsOf } from '../goods/rows'

export const orderHasChanged = () => new Refusal(40010, '订单已变更，请刷新后重试')

export function draftFor(order: Order) {
  const subOrderId = nextSubOrderId(order)
  let charges: Item[] = []
  const refunds: NewItem[] = []

  /** Those of a goods that are still with the consumer, newest first. */
  const unitsOf = (skuId: number) =>
    unitsAmong([...itemsOf(order), ...charges, ...numbered('draft', refunds)])
      .filter(({ item, isTakenBack }) => item.skuId === skuId && !isTakenBack)
      .reverse()

  return {
    unitsOf,
    /** The charges come first, and so keep the ids by which their refunds name them. */
    items: (): NewItem[] => [...charges, ...refunds],

    charge(skuId: number, price: number) {
      const goods = goodsOf(skuId)
      if (!(price > 0)) throw new Refusal(400, '商品价格必须大于0')
      charges = numbered(subOrderId, [...charges, charge({ skuId, skuName: goods.skuName, goods, price }, 'ADD')])
    },

    takeBack(units: ReturnType<typeof unitsOf>) {
      refunds.push(...units.map(({ item, rest }) => refund(item, rest, 1)))
    },

    /** It goes off the units that are charged now, and then off those that it is for. */
    payBack(skuId: number, amount: number, isFor: (unit: Item) => boolean) {
      let remaining = amount
      for (const { item, rest } of unitsOf(skuId).filter(({ item }) => charges.includes(item) || isFor(item))) {
        const part = Math.min(rest, remaining)
        if (part > 0) refunds.push(refund(item, part, 0))
        remaining -= part
      }
      if (remaining !== 0) throw new Refusal(400, '退款金额超过商品金额')
    },
  }
}

export type Draft = ReturnType<typeof draftFor>
