// What the merchant does when a work order waits for it.
import type * as api from '../../../src/api/workOrders/workOrder'
import { grants } from '../../../src/utils/permissionTable'
import { apiConfig, area, type Caller, caller, done, ok, Refusal } from '../../http'
import { cabinetsOf } from '../../records/cabinets'
import { ownBalances, spend } from '../../records/finance'
import { cents, yuan } from '../../records/goods'
import { awaits, paidFor, type WorkOrder } from '../../records/workOrders'
import { isMerchant, perWorld } from '../../world'
import { riskOf } from '../cabinets/risks'
import { alipayPage } from '../finance/alipay'
import { dueWorkOrder, noteStep, storedFiles } from './access'

const { app } = apiConfig

/** Each is named by its place in the list, counted from 1. */
const webPaymentsOf = perWorld('workOrderWebPayments', (): { order: WorkOrder; isPaid?: true }[] => [])

/**
 * What is left after earlier payments, in the unit of the stored amounts. It falls to 0 once
 * `settle` has run, so read it before that.
 */
const amountDue = (order: WorkOrder) => order.cost - paidFor(order)

/**
 * Takes both: the organization must be a merchant, and the caller's roles must grant
 * `cash_manage`.
 */
const mayUseBalances = (who: Caller) => isMerchant(who.organization) && grants(who.permissions, 'cash_manage')

/** A repair lock is lifted with the last work order that holds the cabinet. */
function release({ world }: Caller, order: WorkOrder) {
  // The risk is worked out anew here, after the callers have recorded the payment or the return.
  // If another work order still puts the cabinet at risk, the lock stays.
  const cabinet = cabinetsOf(world).find(({ machineId }) => machineId === order.machineId)
  if (!cabinet || riskOf(world, cabinet)?.startsWith('WORK_ORDER')) return
  // Only doors locked by after-sales are opened; a door in any other state keeps it.
  for (const door of cabinet.companyMachineStatusVOList)
    if (door.operaStatus === 'AFTER_SALE_LOCK') door.operaStatus = 'ABLE'
}

/**
 * Shared by both ways to pay. The amount is read before the payment joins the list, so it covers
 * exactly the rest. Payment and status must be set before `noteStep`, which may then find that an
 * accepted order waits for nothing more and finish it, and before `release`, which looks at the
 * remaining risks.
 */
function settle(who: Caller, order: WorkOrder) {
  order.payments.push({ amount: amountDue(order), time: Date.now() })
  order.payStatus = 3
  noteStep(who, order, '支付费用')
  release(who, order)
}

export const calls = area()
  .post(`${app}/workerOrderNew/cancel`, async (c) => {
    const who = caller(c, 'index_work_order')
    const { subWorkOrderId, comment = '' } = await c.req.json<api.WorkOrderRef & { comment?: string }>()
    // Only a report still in status 0 can be withdrawn.
    const order = dueWorkOrder(who, subWorkOrderId, (each) => each.statusToMerchant === 0)
    // A reason of 50 characters passes; 51, or nothing but spaces, is refused.
    if (!comment.trim() || comment.length > 50) throw new Refusal(400, '撤销原因不正确')
    Object.assign(order, { statusToMerchant: 10, suspendTime: Date.now() })
    noteStep(who, order, '撤销工单', comment)
    return done(c)
  })
  .post(`${app}/workerOrderNew/check`, async (c) => {
    const who = caller(c, 'index_work_order')
    const { subWorkOrderId, isResolved, satisfaction, suggestion } = await c.req.json<
      api.WorkOrderRef & api.Acceptance
    >()
    const order = dueWorkOrder(who, subWorkOrderId, awaits.check)
    // A rating is required only when the fault is resolved. 0 is a valid one, so a plain truth
    // test would wrongly refuse it.
    if (isResolved === 1 && ![0, 1, 2, 3, 4].includes(satisfaction as number)) throw new Refusal(400, '请选择满意度')
    // Accepted gives 3, which `noteStep` turns into 9 at once if nothing else is awaited. Not
    // accepted gives 4, and any rating or suggestion that was sent is not stored.
    Object.assign(order, isResolved === 1 ? { statusToMerchant: 3, satisfaction, suggestion } : { statusToMerchant: 4 })
    noteStep(who, order, isResolved === 1 ? '验收通过' : '验收未通过')
    return done(c)
  })
  .post(`${app}/workerOrderNew/returnWorkOrderPart`, async (c) => {
    const who = caller(c, 'index_work_order')
    const { subWorkOrderId, expressCompany, trackingNumber, addressee, comment, fileList } = await c.req.json<
      api.WorkOrderRef & api.PartsReturn
    >()
    const order = dueWorkOrder(who, subWorkOrderId, awaits.parts)
    // The type is tested rather than the truth of the value, so a company numbered 0 passes. One
    // to three photos are needed.
    if (typeof expressCompany !== 'number' || !trackingNumber || !addressee || !fileList?.length || fileList.length > 3)
      throw new Refusal(400, '退件信息不完整')
    order.shipments.push({
      expressCompany,
      trackingNumber,
      addressee,
      comment,
      time: Date.now(),
      files: storedFiles(c, fileList),
    })
    // Cleared before `noteStep` and `release`, so that neither still sees this order waiting for
    // its parts.
    order.faultPartsStatus = 0
    noteStep(who, order, '退回故障件', comment)
    release(who, order)
    return done(c)
  })
  .get(`${app}/worker/order/getUserOrganizationAccount`, (c) => {
    const who = caller(c, 'index_work_order')
    const hasAuth = mayUseBalances(who)
    // Every account is listed even without the right to use it, but its amount is then withheld as
    // null.
    const accounts = ownBalances(who).map(({ account, balance }) => ({
      orgAccountType: account,
      hasAuth,
      balance: hasAuth ? yuan(balance) : null,
    }))
    return ok<api.WorkOrderAccount[]>(c, accounts)
  })
  .post(`${app}/workerOrderNew/pay`, async (c) => {
    const who = caller(c, 'index_work_order')
    const { subWorkOrderId, accountType } = await c.req.json<api.BalancePayment>()
    const order = dueWorkOrder(who, subWorkOrderId, awaits.payment)
    if (!mayUseBalances(who)) throw new Refusal(403, '没有权限')
    // Spending comes first: if it throws, no payment is recorded. It also needs the amount due
    // from before `settle` brings it to 0.
    spend(who, accountType, 'equipOut', amountDue(order))
    settle(who, order)
    return done(c)
  })
  .post(`${app}/workerOrderNew/payByWeb`, async (c) => {
    const who = caller(c, 'index_work_order')
    const { workOrderId, workOrderCode, cost, payType } = await c.req.json<api.WebPaymentOrder>()
    const order = dueWorkOrder(who, workOrderId, awaits.payment)
    if (payType !== 'ALI_QR' || workOrderCode !== order.subWorkOrderCode) throw new Refusal(400, '支付信息不正确')
    // The amount that the page showed must equal what is due now, so a sum that has changed since
    // is refused.
    if (cents(cost) !== amountDue(order)) throw new Refusal(400, '支付金额与待支付费用不符')
    const payments = webPaymentsOf(who.world)
    // This very object is compared by identity below and marked when paid, so it must not be
    // copied on its way into the list.
    const payment: (typeof payments)[number] = { order }
    const url = alipayPage(c, {
      title: `售后工单${workOrderCode}`,
      amount: amountDue(order),
      // Asking for a second page for the same order makes the first one no longer due, so one
      // order can't be paid through two pages. A payment from a balance in the meantime ends it
      // too.
      isDue: () => awaits.payment(order) && payments.findLast((each) => each.order === order) === payment,
      onPaid() {
        payment.isPaid = true
        settle(who, order)
      },
    })
    // `push` returns the new length, which is the place counted from 1: the first payment gets id
    // 1, found again at index 0.
    return ok<api.WebPayment>(c, { url, paymentRecordId: payments.push(payment) })
  })
  .get(`${app}/workerOrderNew/getWorkOrderPaymentResult`, (c) => {
    // A missing or unreadable id becomes NaN and finds nothing, as does 0, which leads to index
    // -1.
    const payment = webPaymentsOf(caller(c, 'index_work_order').world)[Number(c.req.query('paymentRecordId')) - 1]
    if (!payment) return c.json({ code: 201, message: '支付记录不存在' })
    return ok<string>(c, payment.isPaid ? 'PAID_PAY' : 'WAIT_PAY')
  })
