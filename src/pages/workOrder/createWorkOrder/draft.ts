/*
 * Carries a work order through its form and back. draftOf fills the draft from a rejected order or
 * from nothing, draftRules judge what the user has entered, and formOf turns the draft into what
 * is submitted. The phone area lives in the draft alone: it is derived from a number taken over,
 * and decides which phone check applies.
 */
import type { Attachment, WorkOrder, WorkOrderFile, WorkOrderForm } from '@/api/workOrders/workOrder'
import { doorLabel } from '@/utils/cabinetCode'
import { toNumber } from '@/utils/format'
import { checkChinaPhone, checkHkPhone } from '@/utils/patterns'
import type { Maybe } from '@/utils/records'
import { required } from '@/utils/rules'
import { attachmentsOf } from '../facts'

export type Draft = Omit<WorkOrderForm, 'fileList'> & { area: string; pictures: Attachment[]; videos: Attachment[] }

export const faultTypes = [
  { value: 16, label: '冷柜故障' },
  { value: 17, label: '智能套件(锁/摄像头/主控故障)' },
]

export const phoneAreas = [
  { code: 'China', name: '中国' },
  { code: 'HongKong', name: '中国香港' },
]

/** Of a number that is filled in, not typed. One of Hong Kong has 11 digits too if it begins with its area code. */
export const areaOf = (phone: string) => (phone.length === 11 && !checkHkPhone(phone) ? 'China' : 'HongKong')

/** A rejected work order as it was submitted; without one, an empty form. */
export function draftOf(order: Partial<WorkOrder>, files?: Maybe<WorkOrderFile[]>): Draft {
  const { pictures, videos } = attachmentsOf(files)
  // Of the fault path just the top is kept, and a 0 there leaves the type unchosen. The door keeps
  // '' apart from a missing one: '' stays "all doors", null becomes 1, and '2' becomes the number
  // 2.
  return {
    faultType: toNumber(order.faultType?.[0]) || undefined,
    faultDesc: order.faultDesc ?? '',
    machineCode: order.machineCode ?? '',
    doorNum: order.doorNum === '' ? '' : toNumber(order.doorNum, 1),
    contactName: order.contactName ?? '',
    contactPhone: order.contactPhone ?? '',
    area: order.contactPhone ? areaOf(order.contactPhone) : 'China',
    regionCode: order.regionCode ?? [],
    machineAddress: order.machineAddress ?? '',
    comment: order.comment ?? '',
    pictures,
    videos,
  }
}

/**
 * Undoes the split of draftOf: pictures come first, then videos, whatever their order was before.
 * The area is dropped, and the code loses the blanks that the draft keeps as typed.
 */
export const formOf = ({ area: _, pictures, videos, ...fields }: Draft): WorkOrderForm => ({
  ...fields,
  machineCode: fields.machineCode.trim(),
  fileList: [...pictures, ...videos],
})

/**
 * With 3 doors this gives 1, 2, 3 and '' for all of them. With 0, as before a cabinet is found,
 * door 1 is still offered.
 */
export function doorOptions(doors: number): { value: Draft['doorNum']; label: string }[] {
  const each = Array.from({ length: Math.max(doors, 1) }, (_, index) => ({
    value: index + 1,
    label: doorLabel(index + 1),
  }))
  return doors > 1 ? [...each, { value: '', label: '全部门' }] : each
}

/**
 * Yields false for a good number and the message for a bad one. It needs the whole draft, because
 * the same digits can be right in one area and wrong in the other.
 */
const isPhoneOfArea = (phone: string, { area }: Draft) =>
  !(area === 'China' ? checkChinaPhone : checkHkPhone)(phone) && '手机号码不正确'

export const draftRules = {
  faultType: [required('请选择问题类型')],
  faultDesc: [required('请输入问题描述')],
  machineCode: [required('请输入故障货柜编码')],
  contactName: [required('请输入联系人')],
  contactPhone: [required('请输入电话号码'), isPhoneOfArea],
  regionCode: [required('请选择上门城市')],
  machineAddress: [required('请输入详细地址')],
}
