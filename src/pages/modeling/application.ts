// How a stored application reads: its photos, its state and how far it has come.
import type { ModelingApplication, SlotCode } from '@/api/modeling/modeling'
import { formatTimestamp } from '@/utils/dates'
import type { Maybe, Numeric } from '@/utils/records'
import type { Tone } from '@/utils/statusTexts'

/** The photos in their order, as they are called when they are taken and when they are shown. */
export const SLOTS: { code: SlotCode; label: string; detailLabel: string }[] = [
  { code: 'FRONT', label: '商品正面', detailLabel: '商品正面图' },
  { code: 'BACK', label: '商品背面', detailLabel: '商品背面图' },
  { code: 'SIDE_1', label: '商品正侧面', detailLabel: '商品侧面图1' },
  { code: 'SIDE_2', label: '商品背侧面', detailLabel: '商品侧面图2' },
  { code: 'REFER_1', label: '顶部+正面', detailLabel: '顶部+正面' },
  { code: 'REFER_2', label: '底部+条形码面', detailLabel: '底部+条形码' },
  { code: 'BARCODE', label: '条形码特写', detailLabel: '条形码图' },
]

/** Only the platform refuses single photos. */
export function sortPhotos({ status, rejectLevel, skuAuditAttachmentBusBOList }: ModelingApplication) {
  const photos = skuAuditAttachmentBusBOList ?? []
  const isByPlatform = status === 'FAIL' && rejectLevel === 'REJECT_PLATFORM'
  const refused = photos.filter(({ auditStatus }) => isByPlatform && auditStatus === 'UN_PASS')
  return { accepted: photos.filter((photo) => !refused.includes(photo)), refused }
}

/** The pattern of the barcode that the platform gives a goods without one. */
export const madeUpBarcode = (time: Maybe<Numeric>) => `999${formatTimestamp(time, 'YYYYMMDD')}***`

export function toneOf({ status, isResubmit }: ModelingApplication): Tone {
  if (status === 'FAIL') return isResubmit ? 'info' : 'danger'
  if (status === 'DRAFT') return 'warning'
  return status === 'SUCCESS' ? 'success' : 'primary'
}

export const STEPS = ['发起申请', '企业审核', '平台审核', '建模成功']
const REFUSED_AT = { REJECT_COMPANY: 1, REJECT_PLATFORM: 2 }

export function progressOf(
  { status, rejectLevel }: ModelingApplication,
  isFromWaiting: boolean,
): { title?: string; tone: Tone; step: number } {
  switch (status) {
    case 'AUDIT_COMPANY':
      return { title: isFromWaiting ? '请审核' : '审核中...', tone: 'primary', step: 1 }
    case 'AUDIT_PLATFORM':
      return { title: '审核中...', tone: 'primary', step: 2 }
    case 'SUCCESS':
      return { title: '建模成功', tone: 'success', step: 3 }
    case 'FAIL':
      return { title: '申请失败', tone: 'danger', step: (rejectLevel && REFUSED_AT[rejectLevel]) ?? 0 }
    default:
      return { tone: 'primary', step: 0 }
  }
}
