import { app } from '@/utils/address'
import type { PageQuery, PageResult, Wire } from '@/utils/records'
import { read } from '@/utils/request'

/** An order as the lists give it. */
export type OrderRow = Wire<
  {
    /** 19 digits, more than a number holds. */
    orderId: string
    machineCode: string
    machineName: string
    createTime: string
    /** "ORDER_SUCCESS", "ORDER_CLOSE", or a state of an order in progress. */
    status: string
    payStatus: string
    orderCloseType: string
    /** In yuan. */
    paidAmount: number
    orderTotalSkuNum: number
    appSaleOrderSkuInfoList: Wire<{ skuId: number; url: string }>[]
    /** The consumer's number; the unpaid list calls it `mobile`. */
    phone: string
    mobile: string
    deductionType: string
    /** The last reminder; "MSG" is a text message, anything else a call. */
    orderNotifyMessagePageVO: Wire<{ sendTime: string; sentOrderType: string }>
    complaintStatus: string
    orderComplaintExtStatus: string
    /** "NO" while a complaint has unread messages. */
    msgReadStatus: string
    anomalyStatus: string
    anomalyRecog: string
    handleTime: string
  },
  'orderId'
>

/** What the search box of a list has found. */
export interface OrderSearch {
  orderId: string | null
  customerIdList: number[]
  machineIdList: number[]
}

export interface OrderQuery extends PageQuery, OrderSearch {
  createStartTime: number | '' | null
  createEndTime: number | '' | null
}

export interface SaleOrderQuery extends OrderQuery {
  merchantFuzzyName: string
  /** The period doesn't count for the consumers or the order that a search has found. */
  queryAll: boolean
  orderPayStatusList: string[]
  orderRefundStatusList: string[]
  orderStatusList: string[]
  closeList: string[]
  orderCreatTypeList: string[]
}

export interface ComplaintOrderQuery extends OrderQuery {
  merchantFuzzyName?: string
  complaintStatusList: string[]
}

export interface AbnormalOrderQuery extends OrderQuery {
  merchantFuzzyName: string
  recogAnomalyList: string[]
  orderAnomalyStatus: string[]
  orderCreatTypeList: string[]
}

export interface UnpaidOrderQuery extends OrderQuery {
  appMerchantName?: string
  payStatusList: string[]
  deductionTypeList: string[]
  createTypeList: string[]
}

export type OrderPage = PageResult<OrderRow> | null

export type MachineMatch = Wire<
  {
    machineId: number
    machineCode: string
    machineName: string
  },
  'machineId'
>

export const getMachineListByMachineKey = (
  query: { machineKey: string; limit?: number; isNeedNotValid?: boolean },
  hideLoading = false,
) => read<MachineMatch[] | null>(app`/companyMachine/getMachineListByMachineKey`, { query, hideLoading })

export const userComponent = (body: { userQueryKey: string }) =>
  read<{ customerId: number }[] | null>(app`/orderApp/userComponent`, { body })

/** By order number or payment number. */
export const orderComponent = (body: { orderQueryKey: string }) =>
  read<{ orderId: string }[] | null>(app`/orderApp/orderComponent`, { body })

export const getSaleOrderPages = (body: SaleOrderQuery) =>
  read<OrderPage>(app`/orderApp/findAppSaleOrderPage`, { body, hideLoading: true })

export const getComplaintOrderPages = (body: ComplaintOrderQuery) =>
  read<OrderPage>(app`/orderApp/findAppComplaintOrderPage`, { body, hideLoading: true })

export const getExceptionOrderPages = (body: AbnormalOrderQuery) =>
  read<OrderPage>(app`/orderApp/findAppAbnormalOrderPage`, { body, hideLoading: true })

export const getUnPayedList = (body: UnpaidOrderQuery) =>
  read<OrderPage>(app`/orderApp/getUnPayOrderPages`, { body, hideLoading: true })
