/*
 * Describes the rankings of goods, gross margin, cabinets and merchants as data: the fields that
 * filter them, their sorts, the request to send and how a row is shown. `ranking` turns each
 * description into a `Ranking`, whose `load` picks a sort by its index, sends the request and maps
 * the rows of the reply to entries. The small query helpers each take one group of parameters from
 * the filter, and the calls spread together those that their request needs. No state is kept here:
 * page, filter and sort index come in with each load.
 */
import * as api from '@/api/statistics/statistics'
import { uploadAlisLog } from '@/utils/api/aliYunLog'
import { amountOrDashes, isEmpty, isNumEmpty, toFixedTwo } from '@/utils/format'
import type { ApiResponse, Maybe, Numeric, PageQuery, PageResult } from '@/utils/records'
import { periodOf } from './periods'
import type { Entry, Field, Figure, Filter, Ranking, Rankings } from './ranking'

/**
 * Ties the `by` of the sorts to what `call` takes, and the rows of the reply to `entryOf`, so a
 * sort that the request doesn't know fails to compile. `ranking` hides both types again, which
 * lets rankings of different rows stand in one `Rankings`.
 */
interface Settings<Row, Sort> extends Omit<Ranking, 'sorts' | 'load'> {
  sorts: { title: string; by: Sort }[]
  call(page: PageQuery, filter: Filter, sort: Sort): Promise<ApiResponse<PageResult<Row> | null>>
  /** Rows that have no id of their own are told apart by their place. */
  entryOf(row: Row): Omit<Entry, 'id'> & { id?: Maybe<Entry['id']> }
}

const ranking = <Row, const Sort>({ call, entryOf, ...settings }: Settings<Row, Sort>): Ranking => ({
  ...settings,
  async load(page, filter, sortIndex) {
    const sort = settings.sorts[sortIndex]
    if (!sort) throw new Error(`There is no sort ${sortIndex}`)
    const reply = await call(page, filter, sort.by)
    // Any other code is handed on with the reply as it came; its rows are not turned into entries.
    if (reply.code !== 200) return reply
    // A reply without data or records gives an empty page. An entry whose id is null or undefined
    // gets its page and place instead: the third row of page 2 becomes "2.2". Such an id says
    // nothing of the row's content, so a row that comes again on another page counts as a new one.
    const records = (reply.data?.records ?? [])
      .map(entryOf)
      .map((entry, index) => ({ ...entry, id: entry.id ?? `${page.pageNum}.${index}` }))
    return { ...reply, data: { ...reply.data, records } }
  },
})

const COUNT = '销售数量(件)'
const AMOUNT = '销售金额(元)'

/**
 * The order matters: a report starts with the sort at index 1, so with the descending one it opens
 * with the largest figures on top.
 */
const bothWays = <const Column>(
  name: string,
  column: Column,
): { title: string; by: Column & Pick<api.SalesQuery, 'sortType'> }[] => [
  { title: `${name}升序`, by: { ...column, sortType: 'asc' } },
  { title: `${name}降序`, by: { ...column, sortType: 'desc' } },
]
/**
 * Gives four sorts: indexes 0 and 1 by count, 2 and 3 by amount. With `bySku` a report therefore
 * opens with `skuSaleNum` descending.
 */
const byCountOrAmount = <Column extends string>(count: Column, amount: Column) => [
  ...bothWays(COUNT, { sortFiled: count }),
  ...bothWays(AMOUNT, { sortFiled: amount }),
]
const byAmount = bothWays(AMOUNT, {})
const bySku = byCountOrAmount('skuSaleNum', 'skuSaleAmount')

const salesQuery = (page: PageQuery, { period, merchantName }: Filter) => ({
  ...page,
  startTime: period.startTimestamp,
  endTime: period.endTimestamp,
  organizationIds: [],
  merchantName,
})
const goodsQuery = ({ skuName, barcode, skuBrand }: Filter) => ({ skuName, barcode, skuBrand })
/**
 * A category is chosen as a path of main and sub category. The flat list takes the sub category
 * alone and the nested one the whole path, so ids 3 and 31 give [31] and [[3, 31]]. Without a
 * choice both lists are empty.
 */
const categoryQuery = ({ category }: Filter): api.CategoryFilter => ({
  skuCategoryIds: category ? [category[1].id] : [],
  skuCategoryIdsArr: category ? [[category[0].id, category[1].id]] : [],
})
const machineQuery = ({ machineCode, machineName, lineGroup }: Filter): api.MachineFilter => ({
  machineCode,
  machineName,
  machineLineGroupId: lineGroup?.groupId ?? '',
})

const barcodeNote = (barcode: Maybe<string>) => `商品条码: ${isEmpty(barcode)}`
const categoryNote = (...names: Maybe<string>[]) => `商品分类: ${isEmpty(names.filter(Boolean).join('/'))}`
const pictureOf = ({ mainImageUrl, skuId }: api.SoldSku) => ({ src: mainImageUrl, skuId })
const sold = (count: Maybe<Numeric>, amount: Maybe<Numeric>): Figure[] => [
  ['销售', count, '件'],
  ['销售', amountOrDashes(amount), '元'],
]
const takings = (amount: Maybe<Numeric>, perOrder: Maybe<Numeric>): Figure[] => [
  ['销售', amountOrDashes(amount), '元'],
  ['客单价', toFixedTwo(perOrder), '元'],
]

const AMOUNT_VIEW = '销售金额数据'
const GOODS_VIEW = '销售商品数据'
const machineFields: Field[] = ['merchantName', 'machineCode', 'machineName', 'lineGroup']
const goodsFields: Field[] = ['skuName', 'barcode', 'skuBrand']

export const goodsData: Rankings = [
  ranking({
    fields: ['merchantName', 'skuName', 'barcode', 'category', 'skuBrand'],
    sorts: byCountOrAmount('saleNum', 'saleAmount'),
    call: (page, filter, sort) =>
      api.getGoodsData({ ...salesQuery(page, filter), ...goodsQuery(filter), ...categoryQuery(filter), ...sort }),
    entryOf: (row) => ({
      id: row.skuId,
      picture: pictureOf(row),
      title: isEmpty(row.skuName),
      notes: [barcodeNote(row.barcode), categoryNote(row.category)],
      figures: sold(row.saleNum, row.saleAmount),
    }),
  }),
]

/**
 * The two sorts by margin must stay in front, as index 1 is chosen at first; the pair by count
 * runs the other way round, descending before ascending. The entries carry no id, so they are told
 * apart by page and place.
 */
export const grossMargin: Rankings = [
  ranking({
    dimension: '商品',
    monthly: true,
    fields: ['skuId', 'skuName', 'barcode', 'category', 'skuBrand'],
    sorts: [
      { title: '销售毛利(元)升序', by: 'gross_profit ASC' },
      { title: '销售毛利(元)降序', by: 'gross_profit DESC' },
      { title: `${COUNT}降序`, by: 'sale_num DESC' },
      { title: `${COUNT}升序`, by: 'sale_num ASC' },
    ],
    emptyHint: '该月份未设置商品成本价，不存在销售毛利数据。',
    // The month asked for goes into `accountPeriod`: of a date written as YYYY-MM-DD the first
    // seven characters are year and month. `startTime` and `endTime` don't follow the filter but
    // run from the start of today to this moment, worked out anew for each page. Column and
    // direction travel together in `orderBy`.
    call(page, filter, orderBy) {
      const today = periodOf('today')
      return api.getMerchantCostMonthReport({
        ...page,
        ...goodsQuery(filter),
        skuId: filter.skuId,
        skuCategoryIds: categoryQuery(filter).skuCategoryIds,
        accountPeriod: filter.period.startTime.slice(0, 7),
        startTime: today.startTimestamp,
        endTime: today.endTimestamp,
        orderBy,
        sortType: '',
      })
    },
    entryOf: (row) => ({
      picture: pictureOf(row),
      title: isEmpty(row.skuName),
      notes: [barcodeNote(row.barcode), categoryNote(row.firstCategory, row.secondCategory)],
      figures: [
        ['销售', row.saleNum, '件'],
        ['毛利', amountOrDashes(row.grossProfit), '元'],
      ],
    }),
  }),
]

export const machineData: Rankings = [
  ranking({
    name: AMOUNT_VIEW,
    fields: machineFields,
    sorts: byAmount,
    // The parameters are logged before the request and the reply after it, whatever its code. If
    // the request throws, the second message is not written.
    async call(page, filter, sort) {
      const machineParams = { ...salesQuery(page, filter), ...machineQuery(filter), ...sort }
      uploadAlisLog('info', { message: '数据-货柜数据', machineParams })
      const reply = await api.getMachineData(machineParams)
      uploadAlisLog('info', { message: '数据-货柜数据返回', data: reply })
      return reply
    },
    entryOf: (row) => ({
      id: row.machineCode,
      title: row.machineName || '--',
      shortenMiddle: true,
      notes: [`货柜编码：${isEmpty(row.machineCode)}`, `订单数量：${isNumEmpty(row.orderNum)}`],
      figures: takings(row.saleAmount, row.perOrderPrice),
      detail: row.merchantName || '--',
    }),
  }),
  ranking({
    name: GOODS_VIEW,
    fields: [...machineFields, ...goodsFields],
    sorts: bySku,
    call: (page, filter, sort) =>
      api.getMachineGoodsData({
        ...salesQuery(page, filter),
        ...machineQuery(filter),
        ...goodsQuery(filter),
        ...categoryQuery(filter),
        ...sort,
      }),
    // The same goods can stand in several cabinets, and a cabinet holds several goods, so the id
    // joins both. Without a cabinet code the pair would not be distinct, and a null one leaves the
    // id to the row's place.
    entryOf: (row) => ({
      id: row.machineCode && `${row.skuId}_${row.machineCode}`,
      picture: pictureOf(row),
      title: row.machineName || '--',
      shortenMiddle: true,
      subtitle: isEmpty(row.skuName),
      notes: [`货柜编码: ${isEmpty(row.machineCode)}`, barcodeNote(row.barcode)],
      figures: sold(row.skuSaleNum, row.skuSaleAmount),
    }),
  }),
]

/**
 * Neither ranking gives its entries an id, so both rely on page and place.
 */
export const merchantData: Rankings = [
  ranking({
    name: AMOUNT_VIEW,
    fields: ['merchantName'],
    sorts: byAmount,
    call: (page, filter, sort) => api.getMerchantData({ ...salesQuery(page, filter), ...sort }),
    entryOf: (row) => ({
      title: row.merchantName ?? '',
      notes: [`订单数量: ${isNumEmpty(row.orderNum)}`],
      figures: takings(row.saleAmount, row.perOrderAmount),
    }),
  }),
  ranking({
    name: GOODS_VIEW,
    fields: ['merchantName', ...goodsFields],
    sorts: bySku,
    call: (page, filter, sort) =>
      api.getMerchantGoodsData({ ...salesQuery(page, filter), ...goodsQuery(filter), ...sort }),
    // The picture has no `skuId` here, so a tap on it doesn't open the pictures of the goods.
    entryOf: (row) => ({
      picture: { src: row.mainImageUrl },
      title: row.merchantName ?? '',
      subtitle: isEmpty(row.skuName),
      notes: [barcodeNote(row.barcode)],
      figures: sold(row.skuSaleNum, row.skuSaleAmount),
    }),
  }),
]
