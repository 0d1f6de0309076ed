// An order's items in the shapes of the two layouts.
import type { Context } from 'hono'
import type { OrderItem, SaleDetailSkuInfo } from '../../../src/api/orders/orderDetail'
import { groupBy } from '../../../src/utils/lists'
import { dictionaries } from '../../records/dictionaries'
import { yuan } from '../../records/goods'
import { isRefund, itemsOf, totalOf, unitsAmong } from '../../records/orderBook'
import type { Item, Order, OrderedGoods, SubOrder } from '../../records/orders'
import { goodsPictureUrl } from '../goods/pictures'

/**
 * Goods can be missing from an item, as with placeholder goods. The picture is then left
 * undefined, while id, name and price come from the item itself.
 */
const named = (c: Context, { skuId, skuName, goods, price }: OrderedGoods) => ({
  skuId: String(skuId),
  skuName,
  url: goods && goodsPictureUrl(c, skuId),
  price: yuan(price),
})

const described = (c: Context, item: Item): SaleDetailSkuInfo => ({
  ...named(c, item),
  barcode: item.goods?.barcode,
  skuSpecificationName: item.goods && dictionaries.sku_package_type[item.goods.packageType],
})

/**
 * The second part of the key splits the goods further. With isRefund, charged and refunded items
 * of goods 7 fall under "7 false" and "7 true"; by default the goods alone decide.
 */
const byGoods = (items: Item[], more: (item: Item) => unknown = () => '') => [
  ...groupBy(items, (item) => `${item.skuId} ${more(item)}`).values(),
]
/**
 * An item with a count of 0 moves money without moving goods. Of one item with count 1 and amount
 * 600 and another with count 0 and amount 150, just the 150 is taken.
 */
const moneyAlone = (items: Item[]) => totalOf(items, (item) => (item.skuNum === 0 ? item.amount : 0))

/**
 * A refund that gives goods back shows an additional refund of zero, and an item that is no refund
 * has the field undefined. An item that refers to no earlier one gets the original id '0'.
 */
export const itemRows = (c: Context, step: SubOrder) =>
  step.items.map(
    (item): OrderItem => ({
      ...named(c, item),
      orderItemId: item.orderItemId,
      skuNum: item.skuNum,
      amount: yuan(item.amount),
      discountAmount: item.discountAmount ? yuan(item.discountAmount) : null,
      additionalRefundAmount: isRefund(item) ? yuan(moneyAlone([item])) : undefined,
      promotionName: item.promotionName,
      status: item.isCancelled ? 'CANCLE' : 'NORMAL',
      createType: item.createType,
      subOrderId: step.subOrderId,
      originalOrderItemId: item.originalOrderItemId ?? '0',
      orderPayId: step.payId,
    }),
  )

/** One row for each goods of the order. Placeholder goods go once they are removed. */
export const orderGoodsRows = (c: Context, order: Order) =>
  byGoods(itemsOf(order)).flatMap((items): SaleDetailSkuInfo[] => {
    const held = unitsAmong(items).filter((unit) => !unit.isTakenBack)
    // Counts the recognised items, cancelled ones included, so the old number stays the same after
    // amendments.
    const oldNum = items.filter((item) => item.createType === 'RECOG').length
    // Goods of which nothing is held keep their row, with num 0, if they are known and were
    // recognised at first. Goods that were added later and then taken back disappear.
    if (held.length === 0 && (!items[0].goods || oldNum === 0)) return []
    // Cancelled items must not mark the goods as adjusted or add to the money refunded without
    // goods.
    const live = items.filter((item) => !item.isCancelled)
    return [
      {
        ...described(c, items[0]),
        num: held.length,
        oldNum,
        isAdjust: live.some((item) => item.createType !== 'RECOG'),
        amount: yuan(totalOf(held, ({ rest }) => rest)),
        discountAmount: yuan(totalOf(held, ({ item }) => item.discountAmount)),
        customTotalRefundAmount: yuan(moneyAlone(live)),
        orderItemIdList: held.map(({ item }) => item.orderItemId),
      },
    ]
  })

/** One row for each goods that a sub-order charges, and for each that it refunds. */
export const stepGoodsRows = (c: Context, step: SubOrder) =>
  byGoods(
    step.items.filter((item) => step.closeType || !item.isCancelled),
    isRefund,
  ).map(
    (items): SaleDetailSkuInfo => ({
      ...described(c, items[0]),
      num: totalOf(items, (item) => item.skuNum),
      orderItemCreateType: items[0].createType,
      subOrderCloseTypeEnum: step.closeType,
      customRefundAmount: yuan(moneyAlone(items)),
    }),
  )
