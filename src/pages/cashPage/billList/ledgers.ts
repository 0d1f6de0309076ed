/*
 * Turns a daily bill into two sections, income and expenses, each a list of labelled sums. The
 * label tables decide which fields appear and in what order, because `sectionsOf` walks over the
 * keys of a table and looks each one up in the bill. A kind that the bill lacks therefore still
 * gets its line.
 */
import type { DailyBillDetail } from '@/api/finance/finance'
import { toFixedTwo, toNumber } from '@/utils/format'
import type { Maybe, Numeric } from '@/utils/records'

type Labels = Partial<Record<keyof DailyBillDetail, string>>

const fundsIn: Labels = {
  orderIn: '订单支付',
  passageIn: '移动支付通道费（退费）',
  recogIn: '算法识别费（退费）',
  equipIn: '设备款（退费）',
  equipCycleIn: '设备款分期（退费）',
  goodsIn: '货款（退费）',
  positionIn: '点位费（退费）',
  phoneCheckFeeIn: '手机验证服务费（退费）',
  divisionIn: '分账回退',
}

const fundsOut: Labels = {
  orderOut: '订单退款',
  passageOut: '移动支付通道费',
  recogOut: '算法识别费',
  equipOut: '设备款',
  equipCycleOut: '设备款分期',
  goodsOut: '货款',
  positionOut: '点位费',
  platformOut: '平台使用费',
  simOut: '流量费',
  divisionOut: '分账',
  cashOut: '提现',
  cashFeeOut: '提现手续费',
  smsFeeOut: '短信催缴费',
  phoneCheckFeeOut: '手机验证服务费',
  platformAnnualOut: '平台年费',
  depositOut: '保证金',
}

const storedIn: Labels = { rechargeIn: '充值', phoneCheckFeeIn: fundsIn.phoneCheckFeeIn, recogIn: fundsIn.recogIn }
const storedOut: Labels = {
  smsFeeOut: fundsOut.smsFeeOut,
  phoneCheckFeeOut: fundsOut.phoneCheckFeeOut,
  recogOut: fundsOut.recogOut,
}
/**
 * The spread comes first, so the partner's extra line stands last.
 */
const partnerOut: Labels = { ...storedOut, warningOrderSmsFeeAmount: '短信预警费用' }

/** Its heading says which way the money went. */
export const unsigned = (sum: Maybe<Numeric>) => toFixedTwo(Math.abs(toNumber(sum)))

/**
 * `isPartner` matters only when `isFunds` is false; the funds tables are the same for everyone.
 */
export function sectionsOf(bill: DailyBillDetail, { isFunds, isPartner }: { isFunds: boolean; isPartner: boolean }) {
  // `Object.entries` types its keys as plain strings, hence the cast.
  const linesOf = (labels: Labels) =>
    Object.entries(labels).map(([kind, label]) => ({ label, value: unsigned(bill[kind as keyof Labels]) }))
  return [
    { title: '收入汇总', lines: linesOf(isFunds ? fundsIn : storedIn) },
    { title: '支出汇总', lines: linesOf(isFunds ? fundsOut : isPartner ? partnerOut : storedOut) },
  ]
}
