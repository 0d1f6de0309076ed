/*
 * Turns fee records into what the pages show: a title, an amount, a coloured dot and notes.
 * `cardsOf` settles which fees have a card and `paymentObjection` whether one can be paid, while
 * `unpaidCard` and `lineCard` pick the wording by fee code. Both have a default branch, so a code
 * without a case of its own still gives a readable card.
 */
import type { FeeCode, FeeItem, FeeStatementLine, OnlinePaymentRecord, UnpaidFee } from '@/api/finance/fees'
import { lockTag } from '@/utils/cabinetLabels'
import { datePart } from '@/utils/dates'
import { isEmpty, isNumEmpty, toNumber } from '@/utils/format'
import type { StateTag } from '@/utils/statusTexts'

export const feeKinds = {
  DEVICE_DEBT: { name: '设备款', icon: 'container' },
  RECOG_PAYMENT: { name: '算法识别费', icon: 'scan' },
  SERVICE_PAYMENT: { name: '运营服务费', icon: 'customer' },
  DEVICE_DOWN_PAYMENT: { name: '激活费用', icon: 'active' },
}

/**
 * `satisfies` makes the compiler demand an entry for each status, while `as const` keeps the exact
 * texts and types.
 */
export const paymentStates = {
  SUCCESS: { text: '支付完成', type: 'success' },
  AUDITING: { text: '审核中', type: 'warning' },
  AUDIT_FAILED: { text: '已驳回', type: 'danger' },
} as const satisfies Record<NonNullable<OnlinePaymentRecord['status']>, object>

/** Always these three, in this order. Of two entries for one code, the later counts. */
export const cardsOf = (fees?: UnpaidFee[] | null) =>
  (['DEVICE_DEBT', 'RECOG_PAYMENT', 'SERVICE_PAYMENT'] as const).map(
    (busCode): UnpaidFee => fees?.findLast((fee) => fee.busCode === busCode) ?? { busCode },
  )

/** Why a fee can't be paid now, if it can't. */
export function paymentObjection(fee: UnpaidFee) {
  // Comes before the audit, so a fee of 0.00 under audit is told as nothing to pay.
  if (!toNumber(fee.unpaidAmount)) return '无需支付！'
  return fee.hasAuditing ? '存在银行转账审核中，暂不支持进行支付！' : undefined
}

/**
 * The value type includes undefined so that callers must reckon with a status that isn't listed.
 */
const renewals: Record<string, StateTag | undefined> = {
  INIT: { text: '待续费', type: 'success' },
  OVERDUE: { text: '逾期未续费', type: 'danger' },
  UN_RENEW: { text: '不再续费', type: 'info' },
}

const renewalDot = (item: FeeItem) => renewals[item.feeSimRenewStatus ?? '']

const workDot = ({ machineWorkStatus }: FeeItem) => (machineWorkStatus ? lockTag(machineWorkStatus) : undefined)

/** Says both, in the colour of the renewal. */
function platformDot(item: FeeItem): StateTag | undefined {
  const [work, renewal] = [workDot(item), renewalDot(item)]
  // Worked out here and not taken from `renewals`: UN_RENEW is info there but danger in this dot,
  // and so is a missing status.
  const type = item.feeSimRenewStatus === 'INIT' ? 'success' : 'danger'
  // The work state is required and the renewal optional: ABLE with UN_RENEW reads "启用中-不再续费", ABLE
  // alone "启用中".
  return work && { type, text: renewal ? `${work.text}-${renewal.text}` : work.text }
}

/**
 * Dropping empty parts first avoids a stray separator when only the code or only the name is
 * known.
 */
const cabinetText = (row: FeeItem | FeeStatementLine) =>
  [row.machineCode, row.machineName].filter(Boolean).join('丨') || '--'

/** How a row of the lists behind the unpaid fees reads. */
export function unpaidCard(feeCode: FeeCode, item: FeeItem) {
  const amount = item.unPayedAmount
  const title = isEmpty(item.machineCode)
  const expiry = `到期时间: ${isEmpty(datePart(item.curPeriodStartDate))}`
  switch (feeCode) {
    case 'FEE_EQUIPMENT':
      return { amount, title: cabinetText(item), dot: workDot(item) }
    case 'FEE_SIM':
      return {
        amount,
        title,
        dot: renewalDot(item),
        notes: [`支付截止时间: ${isEmpty(datePart(item.payDeadline))}`, expiry],
      }
    case 'FEE_PLATFORM':
      return { amount, title, dot: platformDot(item), notes: [expiry] }
    // Other codes have rows that stand for a day's count of items, so the title is the count and
    // not a cabinet.
    default:
      return { amount, title: `条数: ${isNumEmpty(item.count)}条`, notes: [`日期: ${item.billingDate || '-'}`] }
  }
}

/** How a line of a statement reads. */
export function lineCard(line: FeeStatementLine) {
  // The cases below spread this and then add to it; only the phone check replaces the cabinet in
  // the title, with its order number.
  const card = { amount: line.amount, title: cabinetText(line) }
  const order = `订单编号: ${line.orderId || '-'}`
  switch (line.feeCode) {
    case 'FEE_PHONECHECK':
      return { ...card, title: order }
    case 'FEE_EQUIPMENT':
      // The dot is the same for each equipment line; nothing in the line decides it.
      return { ...card, dot: { text: '启动中', type: 'success' } satisfies StateTag }
    case 'FEE_QMV_RECOG':
      return { ...card, notes: [order] }
    case 'FEE_SIM':
      return { ...card, notes: [`SIM卡: ${line.extInfo || '-'}`] }
    default:
      return card
  }
}
