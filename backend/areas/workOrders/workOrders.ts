/*
 * Answers the reading side of work orders: the reminder, the counts, the paged list, and the
 * files, payments, shipments, history and risks of a single one. Each call starts from the work
 * orders that the caller may see, by way of `visible` or `named`, and reshapes stored records into
 * what the app expects. Amounts and times are formatted only on the way out, and nothing stored is
 * changed.
 */
import { type Context, Hono } from 'hono'
import type * as api from '../../../src/api/workOrders/workOrder'
import { formatdate } from '../../../src/utils/dates'
import type { PageResult } from '../../../src/utils/records'
import { apiConfig, area, caller, type Env, localUrl, ok, paged } from '../../http'
import { visibleCabinets } from '../../records/cabinets'
import { yuan } from '../../records/goods'
import { awaits, awaitsMerchant, paidFor, visibleWorkOrders, type WorkOrder } from '../../records/workOrders'
import { daysUntilLock } from '../cabinets/risks'
import { workOrderOf } from './access'

const { app } = apiConfig

/** The home tab reminds of what after-sales has sent the merchant's way within this time. */
const REMINDED_FOR = 3 * 86_400_000

const visible = (c: Context<Env>) => visibleWorkOrders(caller(c, 'index_work_order'))
/**
 * A missing id is compared as the text "undefined", matches no order and is refused like an
 * unknown one.
 */
const named = (c: Context<Env>) => workOrderOf(caller(c, 'index_work_order'), c.req.query('subWorkOrderId'))

/**
 * Query values arrive as text, and a filter that is missing or empty lets every order pass.
 */
function matches(order: WorkOrder, query: Partial<Record<keyof api.WorkOrderFilter, string>>) {
  // The text "0" is truthy, so status 0 can be filtered for; only an empty or absent value
  // switches the filter off.
  const is = (name: 'statusToMerchant' | 'faultPartsStatus') => !query[name] || query[name] === String(order[name])
  // Finds any part of the code, with the query put in capitals: "gd0000" finds GD00000042.
  const holds = (name: 'machineCode' | 'subWorkOrderCode') => order[name].includes(query[name]?.toUpperCase() ?? '')
  // The last three filters each act on a single value: "2" for orders to be paid, "0" for those
  // waiting on the merchant, and "0" for those below 9, which leaves out the finished (9) and the
  // cancelled (10).
  return (
    holds('machineCode') &&
    holds('subWorkOrderCode') &&
    is('statusToMerchant') &&
    is('faultPartsStatus') &&
    (query.payStatus !== '2' || awaits.payment(order)) &&
    (query.currentProcessing !== '0' || awaitsMerchant(order)) &&
    (query.isCompleted !== '0' || order.statusToMerchant < 9)
  )
}

/**
 * Takes the internal ids and the nested lists out of the row, which the app asks for with separate
 * calls. Without any payment the paid amount is null rather than zero.
 */
function rowOf(order: WorkOrder): api.WorkOrder {
  const { organizationId, machineId, files, payments, shipments, steps, ...shown } = order
  return {
    ...shown,
    cost: yuan(order.cost),
    payedCost: payments.length > 0 ? yuan(paidFor(order)) : null,
    reportTime: formatdate(order.reportTime),
    completeTime: formatdate(order.completeTime) || null,
    suspendTime: formatdate(order.suspendTime) || null,
  }
}

export const calls = area()
  .get(`${app}/workerOrderNew/notify`, (c) => {
    // An order with neither time counts from 1970 and is never recent. One that is exactly three
    // days old no longer is either.
    const isRecent = (order: WorkOrder) => Date.now() - (order.completeTime ?? order.suspendTime ?? 0) < REMINDED_FOR
    return ok<boolean>(c, visible(c).filter(awaitsMerchant).some(isRecent))
  })
  .get(`${app}/workerOrderNew/getWorkOrderStatistic`, (c) => {
    // The counts may overlap: an order that waits for both payment and parts is in both.
    const orders = visible(c)
    return ok<api.WorkOrderCounts>(c, {
      waitCheckCount: orders.filter(awaits.check).length,
      waitBackPartCount: orders.filter(awaits.parts).length,
      waitPayCount: orders.filter(awaits.payment).length,
      rejectCount: orders.filter(awaits.correction).length,
    })
  })
  .get(`${app}/workerOrderNew/page`, (c) => {
    // Filtering comes before paging, so the total and the page count are those of the matching
    // orders.
    const rows = visible(c).filter((order) => matches(order, c.req.query()))
    return ok<PageResult<api.WorkOrder>>(c, paged(rows.map(rowOf), c.req.query()))
  })
  .get(`${app}/workerOrderNew/getWorkOrderFileList`, (c) => {
    // These addresses are built the same way as `storedFiles` compares them, so a corrected report
    // can send them back and keep the files.
    const files = named(c).files.map(({ path, fileType, size }) => ({
      imageUrl: localUrl(c, path),
      fileType,
      fileSize: size,
    }))
    return ok<api.WorkOrderFile[]>(c, files)
  })
  .get(`${app}/workerOrderNew/searchPay`, (c) => {
    const payments = named(c).payments.map(({ amount, time }) => ({
      cost: yuan(amount),
      operateTime: formatdate(time),
    }))
    return ok<api.WorkOrderPayment[]>(c, payments)
  })
  .get(`${app}/workerOrderNew/searchExpressRecord`, (c) => {
    const shipments = named(c).shipments.map(({ time, files, ...shipment }) => ({
      ...shipment,
      startTime: formatdate(time),
      fileList: files.map(({ path, fileType }) => ({ url: localUrl(c, path), fileType })),
    }))
    return ok<api.WorkOrderShipment[]>(c, shipments)
  })
  .get(`${app}/workerOrderNew/searchHandleRecord`, (c) => {
    // Newest first, since `noteStep` puts each entry at the front. A step without `by` gets
    // operator type 0 and no names.
    const records = named(c).steps.map(({ time, by, kind, comment }) => ({
      operatorType: by ? 1 : 0,
      createTime: formatdate(time),
      nickName: by?.nickName,
      userName: by?.mobile,
      handleTypeDesc: kind,
      publicComment: comment,
    }))
    return ok<api.WorkOrderRecord[]>(c, records)
  })
  .get(`${app}/workerOrderNew/getWorkOrderRiskRecord`, (c) => {
    const { subWorkOrderCode, machineCode } = c.req.query()
    const order = visible(c).find((each) => each.subWorkOrderCode === subWorkOrderCode)
    // No key is named here because `visible` above has already required it.
    const cabinet = visibleCabinets(caller(c)).find((each) => each.machineCode === machineCode)
    // Unlike the calls that use `named`, an unknown order or cabinet gives an empty list, not a
    // refusal.
    if (!order || !cabinet) return ok<api.WorkOrderRisk[]>(c, [])
    // One door locked by after-sales is enough to report the risk as handled; until then the days
    // left are given.
    const isLocked = cabinet.companyMachineStatusVOList.some((door) => door.operaStatus === 'AFTER_SALE_LOCK')
    const term: api.WorkOrderRisk = isLocked
      ? { riskStatus: 'HANDLED' }
      : { riskStatus: 'RISKING', remainDays: daysUntilLock(cabinet) }
    // Debt and unreturned parts can both be listed for one order, sharing the same status and
    // days.
    const risks: api.WorkOrderRisk[] = []
    if (awaits.payment(order)) risks.push({ ...term, riskCode: 'WORK_ORDER_DEBT' })
    if (awaits.parts(order)) risks.push({ ...term, riskCode: 'WORK_ORDER_FAULT_PARTS' })
    return ok<api.WorkOrderRisk[]>(c, risks)
  })

const PHOTO = `<svg xmlns="http://www.w3.org/2000/svg" width="600" height="800" viewBox="0 0 60 80">
  <rect width="60" height="80" fill="#d9dee4"/><rect x="14" y="8" width="32" height="66" rx="2" fill="#39424e"/>
  <rect x="17" y="16" width="26" height="48" fill="#b9dcef"/><path d="M17 28h26M17 40h26M17 52h26" stroke="#fff"/>
  <circle cx="42" cy="40" r="7" fill="none" stroke="#e02e26"/>
</svg>`

/** The photo of every work order that a world begins with. */
export const standIn = new Hono().get('/work-orders/photo.svg', (c) =>
  c.body(PHOTO, 200, { 'Content-Type': 'image/svg+xml' }),
)
