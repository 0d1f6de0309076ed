// Requests to after-sales to mend a cabinet. Amounts are in yuan.
import { app } from '@/utils/address'
import type { Maybe, Numeric, PageQuery, PageResult, Wire } from '@/utils/records'
import { read, write } from '@/utils/request'
import type { OssUploadCredential } from '@/utils/upload/form'

export type WorkOrder = Wire<
  {
    /** The `subWorkOrderId` of every call about it. */
    id: number
    subWorkOrderCode: string
    machineCode: string
    /** 1 to 4; empty for the whole cabinet. */
    doorNum: number
    /** A path in the tree of fault types. */
    faultType: Numeric[]
    faultDesc: string
    /** 0 submitted, 1 being handled, 2 to be accepted, 3 accepted, 4 not accepted, 5 rejected, 9 finished, 10 ended. */
    statusToMerchant: number
    /** 1 while faulty parts are to be sent back. */
    faultPartsStatus: number
    /** 0 not settled yet, 1 nothing to pay, 2 to pay, 3 paid, 4 partly paid. */
    payStatus: number
    /** 1 is settled outside the app. With 0 an unpaid cost locks the cabinet. */
    settlementType: number
    cost: number
    payedCost: number
    costDesc: string
    reportUser: string
    reportTime: string
    completeTime: string
    /** When it was rejected or ended. */
    suspendTime: string
    /** Who applied. */
    merchantName: string
    /** Who runs the cabinet. */
    errorMerchantName: string
    contactName: string
    contactPhone: string
    /** A path in the tree of regions. */
    regionCode: Numeric[]
    machineAddress: string
    /** The restrictions of the site. */
    comment: string
    resolvent: string
    satisfaction: number
    suggestion: string
  },
  'id'
>

/** A node of the tree of fault types, or of regions. */
export interface WorkOrderOption {
  value: Numeric
  label?: Maybe<string>
  children?: Maybe<WorkOrderOption[]>
}

/** `imageUrl` is also a video's address. */
export type WorkOrderFile = Wire<{ fileType: string; imageUrl: string; fileSize: number }>

export type WorkOrderShipment = Wire<{
  addressee: string
  expressCompany: number
  trackingNumber: string
  /** What was sent. */
  comment: string
  startTime: string
  fileList: Wire<{ url: string; fileType: string }>[]
}>

export type WorkOrderPayment = Wire<{ operateTime: string; cost: number }>

export type WorkOrderRecord = Wire<{
  /** 0 is after-sales, 1 a user of the merchant. */
  operatorType: number
  createTime: string
  nickName: string
  userName: string
  handleTypeDesc: string
  publicComment: string
}>

export type WorkOrderRisk = Wire<{
  riskCode: 'WORK_ORDER_DEBT' | 'WORK_ORDER_FAULT_PARTS'
  /** The cabinet will be locked after `remainDays`, or has been. */
  riskStatus: 'RISKING' | 'HANDLED'
  remainDays: number
}>

export type WorkOrderAccount = Wire<
  { orgAccountType: 'alipay' | 'wxpay' | 'rechargepay'; hasAuth: boolean; balance: number },
  'orgAccountType'
>

/** The work orders that wait for the merchant, by what they wait for. */
export type WorkOrderCounts = Wire<
  Record<'waitCheckCount' | 'waitBackPartCount' | 'waitPayCount' | 'rejectCount', number>
>

export type FaultyCabinet = Wire<{ doors: number; errorMerchantName: string }>

export type WebPayment = Wire<{ url: string; paymentRecordId: number }, 'paymentRecordId'>

export interface WorkOrderFilter {
  machineCode?: string
  subWorkOrderCode?: string
  /** Those that wait for the merchant. */
  currentProcessing?: 0
  isCompleted?: 0
  statusToMerchant?: number
  faultPartsStatus?: 1
  payStatus?: 2
}

export interface Attachment {
  url: string
  size?: Maybe<Numeric>
  fileType: string
  /** Of a file that has just been uploaded. */
  fileName?: string
}

export interface WorkOrderForm {
  faultType?: number
  faultDesc: string
  machineCode: string
  /** Empty for all doors. */
  doorNum: number | ''
  contactName: string
  contactPhone: string
  regionCode: Numeric[]
  machineAddress: string
  comment: string
  /** The pictures, then the video. */
  fileList: Attachment[]
}

export interface WorkOrderRef {
  subWorkOrderId: Numeric
}

export interface Acceptance {
  isResolved: 0 | 1
  /** 0 to 4. Like `suggestion`, it is empty where the problem isn't solved. */
  satisfaction: number | ''
  suggestion: string
}

export interface PartsReturn {
  expressCompany?: number
  trackingNumber: string
  addressee: string
  fileList: { comment: ''; fileType: string; url: string }[]
  comment: string
}

export interface BalancePayment extends WorkOrderRef {
  accountType: WorkOrderAccount['orgAccountType']
  remark: Maybe<string>
}

export interface WebPaymentOrder {
  workOrderId: Numeric
  workOrderCode: Maybe<string>
  cost: number
  payType: 'ALI_QR'
  machineCode: Maybe<string>
  remark: Maybe<string>
}

export const getWorkOrderList = (query: Partial<PageQuery> & WorkOrderFilter) =>
  read<PageResult<WorkOrder> | null>(app`/workerOrderNew/page`, { query })

export const getTabCount = (query: { currentProcessing: 0 }) =>
  read<WorkOrderCounts | null>(app`/workerOrderNew/getWorkOrderStatistic`, { query, hideLoading: true })

export const getFaultTypes = () => read<WorkOrderOption[] | null>(app`/workerOrderNew/getAllFaultTypes`)

export const getAllRegions = () => read<WorkOrderOption[] | null>(app`/workerOrderNew/getAllDistricts`)

export const getFileList = (query: WorkOrderRef) =>
  read<WorkOrderFile[] | null>(app`/workerOrderNew/getWorkOrderFileList`, { query })

export const getPayList = (query: WorkOrderRef) =>
  read<WorkOrderPayment[] | null>(app`/workerOrderNew/searchPay`, { query })

export const getExpressDelivery = (query: WorkOrderRef) =>
  read<WorkOrderShipment[] | null>(app`/workerOrderNew/searchExpressRecord`, { query })

export const getRecordList = (query: WorkOrderRef) =>
  read<WorkOrderRecord[] | null>(app`/workerOrderNew/searchHandleRecord`, { query })

export const getRiskControl = (query: Record<'subWorkOrderCode' | 'machineCode', Maybe<string>>) =>
  read<WorkOrderRisk[] | null>(app`/workerOrderNew/getWorkOrderRiskRecord`, { query })

export const getAccountAuth = () => read<WorkOrderAccount[] | null>(app`/worker/order/getUserOrganizationAccount`)

export const getAliConfig = () => read<OssUploadCredential>(app`/worker/order/getUploadExpressListWorkerPath`)

export const getMachineData = (query: { machineCode: string }) =>
  read<FaultyCabinet | null>(app`/workerOrderNew/getMachine`, { query })

export const submitWorkOrder = (body: WorkOrderForm) => write(app`/workerOrderNew/create`, { body })

export const resetSubmit = (body: WorkOrderForm & WorkOrderRef) =>
  write(app`/workerOrderNew/resubmitWorkOrder`, { body })

export const cancelApply = (body: WorkOrderRef & { comment: string }) => write(app`/workerOrderNew/cancel`, { body })

export const checkoutOrder = (body: WorkOrderRef & Acceptance) => write(app`/workerOrderNew/check`, { body })

export const returnGoods = (body: WorkOrderRef & PartsReturn) =>
  write(app`/workerOrderNew/returnWorkOrderPart`, { body })

export const orderPay = (body: BalancePayment) => write(app`/workerOrderNew/pay`, { body })

export const getAlipayInfo = (body: WebPaymentOrder) =>
  write<WebPayment | null>(app`/workerOrderNew/payByWeb`, { body })

/** "PAID_PAY" once the money has arrived. */
export const getPayStatus = (query: { paymentRecordId: Numeric }) =>
  read<string | null>(app`/workerOrderNew/getWorkOrderPaymentResult`, { query, hideLoading: true })
