/*
 * Reads the counts, sales figures, settings, to-do entries and banners for a merchant's start
 * page, and changes nothing. Requests go to one of two address builders: `reporter` for sales and
 * some order statistics, `app` for the rest. The calls share no state and need no order among
 * themselves, so they can run side by side. Each may give null, so the caller needs a fallback for
 * every figure.
 */
import { app, reporter } from '@/utils/address'
import type { Numeric, Wire } from '@/utils/records'
import { read } from '@/utils/request'

export type CabinetCounts = Wire<{
  machineCount: number
  nomalMachine: number
  exceptionMachine: number
  unPowerMachine: number
  onSellMachine: number
  stopSellMachine: number
  notReleasedMachine: number
  factoryMachine: number
  noActivityMachine: number
  lockMachine: number
}>

/** Amounts are in yuan. */
export type SalesFigures = Wire<{
  saleTotalAmount: number
  saleOrderTotalNum: number
  perOrderAmount: number
}>

export type OrganizationConfig = Wire<
  {
    configCode:
      | 'INVENTORY_TALLY_TYPE'
      | 'USED_REPLENISHMENT'
      | 'REPLENISHMENT_TYPE'
      | 'TALLY_PHOTO'
      | 'TALLY_TYPE'
      | 'MERCHANT_SELL_COMPUTE_RULE'
    /**
     * Text whatever the code, so a setting that means a number or a switch has to be converted or
     * compared as a string.
     */
    configValue: string
  },
  'configCode'
>

export type TodoItem = Wire<
  {
    /**
     * Tells which key of `paramsMap` to read: for "UNPAID_AMOUNT_TODO_SCENE" that is
     * `unpaidTotalAmount`, for "RECHARGE_ACCOUNT_TODO_SCENE" it is `balance`. A new scene needs
     * both a code here and a key there.
     */
    todoItemSubCode:
      | 'ABNORMAL_ORDER_TODO_SCENE'
      | 'COMPLAINT_ORDER_TODO_SCENE'
      | 'WORK_ORDER_TODO_SCENE'
      | 'UNPAID_AMOUNT_TODO_SCENE'
      | 'RECHARGE_ACCOUNT_TODO_SCENE'
    /** Holds the one figure of its scene. */
    paramsMap: Wire<{
      abnormalOrderNum: number
      complaintOrderNum: number
      workOrderNum: number
      unpaidTotalAmount: number
      balance: number
    }>
    organizationName: string
    lastUpdateTime: string
  },
  'todoItemSubCode'
>

export type Activity = Wire<
  {
    activityId: number
    h5Path: string
    /** The banner picture. */
    activityMaterialUrl: string
  },
  'activityId'
>

export const getMachineData = () => read<CabinetCounts | null>(app`/companyMachine/getHomePage`, { body: {} })

export const getFirstDataStatistics = (body: { startTime: number; endTime: number }) =>
  read<SalesFigures | null>(reporter`/reporter/getFirstDataStatisticsByApp`, { body })

/**
 * The count comes wrapped in an object, whereas getUnPayNumData and getNotShoppingNumData give the
 * bare number, so the results can't be unpacked alike.
 */
export const getAbnormalNumData = () =>
  read<Wire<{ abnormalOrderTotalNum: number }> | null>(reporter`/reporter/statisticsAbnormalTotalNum`)

export const getComplaintNumData = () =>
  read<Wire<{ complaintOrderTotalNum: number }> | null>(reporter`/reporter/statisticsComplaintTotalNum`)

/** The orders unpaid for more than three days. */
export const getUnPayNumData = () => read<Numeric | null>(app`/orderApp/unpay/unpayOrderCountForDay3`)

/** Today's door openings without a purchase. */
export const getNotShoppingNumData = () => read<Numeric | null>(reporter`/reporter/queryNotShoppingTotalNum`)

/**
 * Asks for one setting by its code, and Pick limits that code to the union in OrganizationConfig:
 * a new setting must be added there first.
 */
export const getConfigDetail = (query: Pick<OrganizationConfig, 'configCode'>) =>
  read<OrganizationConfig | null>(app`/organizationConfigApp/getConfigDetailByOrganizationIdAndConfigCode`, {
    query,
    hideLoading: true,
  })

/**
 * Gives a list rather than a map, so find a setting by its `configCode` and not by its position.
 */
export const getConfigAllDetail = (query: { subBusinessCode: 'MERCHANT_TALLY_CONF' }) =>
  read<OrganizationConfig[] | null>(app`/organizationConfigApp/getConfigListByOrganizationIdAndSubBusinessCode`, {
    query,
  })

/** Whether work orders wait for the merchant. */
export const getWorkOrderNotice = () => read<boolean | null>(app`/workerOrderNew/notify`)

/**
 * Zero is a valid count, so test for null explicitly where the two should look different.
 */
export const getNoticeNum = () => read<Numeric | null>(app`/notifyApp/getNoticeMessageCount`)

export const getToDoList = () => read<TodoItem[] | null>(app`/app/todo/getTodoItemList`)

export const getActivityBanner = () => read<Activity[] | null>(app`/platformActivity/listPlatformActivity`)
