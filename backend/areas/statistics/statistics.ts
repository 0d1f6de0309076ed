/*
 * Works out sales reports from the orders a caller may see. A request is checked for its right,
 * salesIn picks the sales of the period, and these are grouped by cabinet, merchant or goods,
 * summed in cents and turned into yuan for the answer. The rankings share one path that sorts all
 * rows before it cuts out a page. Nothing is stored, so the reports agree as long as they go
 * through the same selection and sums.
 */
import dayjs from 'dayjs'
import type { Context } from 'hono'
import type * as api from '../../../src/api/statistics/statistics'
import type { PageResult } from '../../../src/utils/records'
import { apiConfig, area, type Caller, caller, ok, paged, Refusal } from '../../http'
import { cabinetsOf, lineGroupsOf } from '../../records/cabinets'
import { categories, type Goods, yuan } from '../../records/goods'
import { createdIn, isSale, type Order, salesOf, soldGoods, visibleOrders } from '../../records/orders'
import { isMerchant, subtree } from '../../world'
import { goodsPictureUrl } from '../goods/pictures'

const { app, base, reporter } = apiConfig

/**
 * An absent or empty piece is part of any text, so a filter left blank lets everything through.
 */
const has = (text: string, piece = '') => text.toUpperCase().includes(piece.toUpperCase())

/** In the order of first appearance; no group is empty. */
function groupsOf<T>(items: T[], keyOf: (item: T) => string | number) {
  // The tuple type records that a group has at least one item, which lets callers read the first
  // one without a check.
  const groups = new Map<string | number, [T, ...T[]]>()
  for (const item of items) {
    const group = groups.get(keyOf(item))
    if (group) group.push(item)
    else groups.set(keyOf(item), [item])
  }
  return [...groups.values()]
}

/**
 * The one selection of orders behind all the reports: those the caller sees, within the period,
 * that count as a sale and pass the filters given.
 */
function salesIn(who: Caller, query: api.TimeSpan & Partial<api.MachineQuery>) {
  const { machineLineGroupId: groupId } = query
  // Orders are matched to a line through the cabinet's groups as they are now. Without a group id
  // this list goes unused, because the last condition is then already true.
  const onLine = cabinetsOf(who.world).filter((cabinet) => cabinet.groupIds.includes(Number(groupId)))
  return visibleOrders(who).filter(
    (order) =>
      createdIn(order, query.startTime, query.endTime) &&
      isSale(order) &&
      has(order.merchantName, query.merchantName) &&
      has(order.machineCode, query.machineCode) &&
      has(order.machineName, query.machineName) &&
      (!groupId || onLine.some((cabinet) => cabinet.machineId === order.machineId)),
  )
}

type GoodsFilter = Partial<api.GoodsFilter & api.CategoryFilter & { skuId: string }>

/**
 * The goods id arrives as text, so the number is turned into text to compare. Categories are
 * matched by the subcategory's id, and an empty list sets no limit.
 */
const matchesGoods = (goods: Goods, filter: GoodsFilter) =>
  has(goods.skuName, filter.skuName) &&
  has(goods.barcode, filter.barcode) &&
  has(goods.skuBrand, filter.skuBrand) &&
  (!filter.skuId || filter.skuId === String(goods.skuId)) &&
  (!filter.skuCategoryIds?.length || filter.skuCategoryIds.includes(goods.subCategory.id))

/** What these orders sold of each goods, in cents. */
function byGoods(orders: Order[], filter: GoodsFilter) {
  // The filter works on the lines and not on the orders: of an order with two goods, just the
  // matching one is counted.
  const lines = orders.flatMap(soldGoods).filter(({ goods }) => matchesGoods(goods, filter))
  return groupsOf(lines, ({ goods }) => goods.skuId).map((group) => {
    // Summed in cents, as whole numbers. Turning lines into yuan first would bring in rounding
    // errors.
    const sum = (field: 'count' | 'amount' | 'cost') => group.reduce((total, line) => total + line[field], 0)
    return { goods: group[0].goods, count: sum('count'), amount: sum('amount'), cost: sum('cost') }
  })
}

/**
 * A cabinet or merchant without sales in the period has no group, and so no row in a ranking.
 */
const byMachine = (orders: Order[]) => groupsOf(orders, (order) => order.machineId)
const byMerchant = (orders: Order[]) => groupsOf(orders, (order) => order.merchantId)

const skuOf = (c: Context, { skuId, skuName, barcode }: Goods): api.SoldSku => ({
  skuId,
  skuName,
  barcode,
  mainImageUrl: goodsPictureUrl(c, skuId),
})

const skuSalesOf = (c: Context, orders: Order[], filter: GoodsFilter) =>
  byGoods(orders, filter).map(({ goods, count, amount }) => ({
    ...skuOf(c, goods),
    skuSaleNum: count,
    skuSaleAmount: yuan(amount),
  }))

/**
 * The types tie the column to a number in the row, so a text column cannot be passed for sorting.
 */
function ranked<Column extends string, Row extends Record<Column, number>>(
  rows: Row[],
  column: Column,
  query: Pick<api.SalesQuery, 'sortType' | 'pageNum' | 'pageSize'>,
) {
  // Anything but 'asc', a missing value included, puts the highest first.
  const direction = query.sortType === 'asc' ? 1 : -1
  // The sort covers all rows before the page is cut. It is stable, so rows with equal figures keep
  // the order in which they first appeared.
  return paged(
    rows.toSorted((a, b) => direction * (a[column] - b[column])),
    query,
  )
}

/** The month so far is compared with the same days of the month before, any other period with the days before it. */
function formerPeriod({ startTime, endTime }: api.TimeSpan): api.TimeSpan {
  const [start, end] = [dayjs(startTime), dayjs(endTime)]
  // Holds when the period starts at the first moment of this month and ends today. On the first of
  // a month, today alone fits too, and is compared with the first of the month before.
  const isMonthSoFar = start.isSame(dayjs().startOf('month')) && end.isSame(dayjs(), 'day')
  // The difference in days is cut to whole days, hence the added 1: 13 May 00:00 to 19 May
  // 23:59:59 gives 6, so both ends go back 7 days, to 6 and 12 May. A month back stops at that
  // month's last day, so 31 May becomes 30 April.
  const back = (time: dayjs.Dayjs) =>
    (isMonthSoFar ? time.subtract(1, 'month') : time.subtract(end.diff(start, 'day') + 1, 'day')).valueOf()
  return { startTime: back(start), endTime: back(end) }
}

/** One day is shown by the hour, several by the day; nothing that is still to come. */
function pointsOf(who: Caller, first: string, last: string): api.SalesPoint[] {
  const [unit, label] = first === last ? (['hour', 'HH:00'] as const) : (['day', 'MM-DD'] as const)
  // Today's end lies ahead, so the present moment takes its place. At 15:00 a chart of today has
  // the 16 points from 00:00 to 15:00.
  const endTime = Math.min(dayjs(last).endOf('day').valueOf(), Date.now())
  // The orders are selected once for the whole period and then divided among the points.
  const sales = salesIn(who, { startTime: dayjs(first).valueOf(), endTime })
  const points: api.SalesPoint[] = []
  // Runs through the calendar and not through the orders, so an hour or day without sales still
  // gets a point. A period that starts in the future gets none.
  for (let from = dayjs(first); from.valueOf() <= endTime; from = from.add(1, unit)) {
    // A point ends on the last millisecond of its hour or day and the next begins right after, so
    // no order falls between two points or into both.
    const [start, end] = [from.valueOf(), from.endOf(unit).valueOf()]
    const { amount, count, perOrder } = salesOf(sales.filter((order) => createdIn(order, start, end)))
    points.push({
      dateTime: from.format(label),
      saleAmount: yuan(amount),
      saleOrderNum: count,
      perOrderAmount: yuan(perOrder),
    })
  }
  return points
}

/**
 * Hands the caller back, so that it can be wrapped around the check of the right. The reports on
 * margins are for merchants, those that compare merchants are for the organizations above them.
 */
function only(type: 'merchants' | 'organizations', who: Caller) {
  if (isMerchant(who.organization) !== (type === 'merchants')) throw new Refusal(403, '没有权限')
  return who
}

export const calls = area()
  .get(`${base}/categoryMain/listCategoryAll`, (c) => {
    caller(c)
    return ok<api.MainCategory[]>(c, categories)
  })
  .get(`${app}/organizationApp/getAllDownMerchants`, (c) => {
    const { world, organization } = caller(c)
    const merchants = subtree(world, organization).filter(isMerchant)
    return ok<api.MerchantName[]>(
      c,
      merchants.map(({ organizationName }) => ({ organizationName })),
    )
  })
  .get(`${app}/merchantMachineGroup/getMerchantMachineGroupPage`, (c) => {
    const { world, organization } = caller(c)
    // Takes the groups of the caller's own organization alone, not those of merchants below it.
    const own = lineGroupsOf(world).filter((group) => group.merchantId === organization.organizationId)
    return ok<PageResult<api.LineGroup>>(c, paged(own, c.req.query()))
  })
  .post(`${reporter}/reporter/getFirstDataStatistics`, async (c) => {
    const who = caller(c, 'app_data_all_basic')
    const period = await c.req.json<api.TimeSpan>()
    const { amount, count, perOrder } = salesOf(salesIn(who, period))
    // Goes through the same selection as the present period, so the two amounts differ in nothing
    // but time.
    const former = salesOf(salesIn(who, formerPeriod(period))).amount
    // The ratio is a percentage with two decimals: 400 after 300 gives 33.33. Without earlier
    // sales there is nothing to divide by, so it is null and not 0.
    return ok<api.OrderFigures>(c, {
      saleTotalAmount: yuan(amount),
      ratio: former > 0 ? Math.round(((amount - former) / former) * 10_000) / 100 : null,
      saleOrderTotalNum: count,
      perOrderAmount: yuan(perOrder),
    })
  })
  .post(`${reporter}/reporter/getProportionConsumptionChannels`, async (c) => {
    const sales = salesIn(caller(c, 'app_data_all_basic'), await c.req.json<api.TimeSpan>())
    // Counts people and not orders: three orders of one customer add 1. A customer id found under
    // both ways of paying counts once in each.
    const consumers = (ifType: Order['ifType']) =>
      new Set(sales.filter((order) => order.ifType === ifType).map((order) => order.customerId)).size
    return ok<api.ConsumerFigures>(c, { zfbConsumerCount: consumers('alipay'), wxConsumerCount: consumers('wxpay') })
  })
  .post(`${reporter}/reporter/getLineChartStatisticsByApp`, async (c) => {
    const who = caller(c, 'app_data_all_basic')
    const { dates } = await c.req.json<{ dates: [string, string] }>()
    return ok<api.SalesPoint[]>(c, pointsOf(who, ...dates))
  })
  .post(`${reporter}/reporter/getSkuSalePagesToApp`, async (c) => {
    const who = caller(c, 'app_data_sku')
    const query = await c.req.json<api.GoodsQuery>()
    // The period and the goods filter arrive in the same query: salesIn reads the one part,
    // byGoods the other.
    const rows = byGoods(salesIn(who, query), query).map(({ goods, count, amount }) => ({
      ...skuOf(c, goods),
      category: `${goods.mainCategory.name}/${goods.subCategory.name}`,
      saleNum: count,
      saleAmount: yuan(amount),
    }))
    return ok<PageResult<api.GoodsSales>>(c, ranked(rows, query.sortFiled, query))
  })
  .post(`${reporter}/report/getMerchantCostMonthReport`, async (c) => {
    const who = only('merchants', caller(c, 'app_data_gross_margin'))
    const query = await c.req.json<api.MarginQuery>()
    const month = dayjs(query.accountPeriod)
    if (!month.isValid()) throw new Refusal(400, '请选择月份')
    // A month such as "2026-05" is read as its first day at midnight, so the span covers all of
    // May.
    const sales = salesIn(who, { startTime: month.valueOf(), endTime: month.endOf('month').valueOf() })
    // The cost is taken off while both are in cents, and the result can be below zero.
    const rows = byGoods(sales, query).map(({ goods, count, amount, cost }) => ({
      ...skuOf(c, goods),
      firstCategory: goods.mainCategory.name,
      secondCategory: goods.subCategory.name,
      saleNum: count,
      grossProfit: yuan(amount - cost),
    }))
    // This report gets its column and direction in one text: "sale_num ASC" sorts by the number
    // sold, lowest first. Any other beginning means gross profit, any other ending the highest
    // first.
    const column = query.orderBy.startsWith('sale_num') ? 'saleNum' : 'grossProfit'
    const sortType = query.orderBy.endsWith('ASC') ? 'asc' : 'desc'
    return ok<PageResult<api.GoodsMargin>>(c, ranked(rows, column, { ...query, sortType }))
  })
  .post(`${reporter}/reporter/getMachineSalePagesToApp`, async (c) => {
    const who = caller(c, 'app_data_machine')
    const query = await c.req.json<api.MachineQuery>()
    const rows = byMachine(salesIn(who, query)).map((orders) => {
      // The orders of a group share a cabinet, so the first one can give the names for all of
      // them.
      const [{ machineCode, machineName, merchantName }] = orders
      const { amount, count, perOrder } = salesOf(orders)
      const figures = { orderNum: count, saleAmount: yuan(amount), perOrderPrice: yuan(perOrder) }
      return { machineCode, machineName, merchantName, ...figures }
    })
    return ok<PageResult<api.MachineSales>>(c, ranked(rows, 'saleAmount', query))
  })
  .post(`${reporter}/reporter/getMachineSaleSkuPageToApp`, async (c) => {
    const who = caller(c, 'app_data_machine')
    const query = await c.req.json<api.MachineGoodsQuery>()
    // Gives a row for each pair of cabinet and goods. The ranking then runs across all cabinets,
    // so the rows of one cabinet need not stay together.
    const rows = byMachine(salesIn(who, query)).flatMap((orders) => {
      const [{ machineCode, machineName }] = orders
      return skuSalesOf(c, orders, query).map((sold) => ({ machineCode, machineName, ...sold }))
    })
    return ok<PageResult<api.MachineGoodsSales>>(c, ranked(rows, query.sortFiled, query))
  })
  .post(`${reporter}/reporter/getMerchantSalePageToApp`, async (c) => {
    const who = only('organizations', caller(c))
    const query = await c.req.json<api.SalesQuery>()
    const rows = byMerchant(salesIn(who, query)).map((orders) => {
      const [{ merchantName }] = orders
      const { amount, count, perOrder } = salesOf(orders)
      return { merchantName, orderNum: count, saleAmount: yuan(amount), perOrderAmount: yuan(perOrder) }
    })
    return ok<PageResult<api.MerchantSales>>(c, ranked(rows, 'saleAmount', query))
  })
  .post(`${reporter}/reporter/getMerchantSkuSalePageToApp`, async (c) => {
    const who = only('organizations', caller(c))
    const query = await c.req.json<api.MerchantGoodsQuery>()
    // As with cabinets, but the same goods sold by two merchants makes two rows.
    const rows = byMerchant(salesIn(who, query)).flatMap((orders) =>
      skuSalesOf(c, orders, query).map((sold) => ({ merchantName: orders[0].merchantName, ...sold })),
    )
    return ok<PageResult<api.MerchantGoodsSales>>(c, ranked(rows, query.sortFiled, query))
  })
