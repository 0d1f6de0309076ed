/*
 * Turns a material change record into what is displayed: a tone, a door label and a note, each
 * looked up or built from the record alone.
 */
import type { MaterialTransformRecord } from '@/api/stickers/materialRenovation'
import { doorSuffix } from '@/utils/cabinetCode'
import type { Tone } from '@/utils/statusTexts'

const TONES: Record<string, Tone> = { AUDITING: 'warning', PASS: 'success', NOT_PASS: 'danger' }

/**
 * A missing status becomes '', which has no entry, so it ends as 'info' like an unknown one.
 */
export const toneOf = ({ transformStatus }: MaterialTransformRecord) => TONES[transformStatus ?? ''] ?? 'info'

export const doorLabelOf = ({ machineCode, doorNum, machineDoor }: MaterialTransformRecord) =>
  (machineCode ?? '') + doorSuffix({ doors: doorNum, doorNum: machineDoor }, '·')

/**
 * Keys come from two fields: materialStatus after a NOT_PASS, otherwise transformStatus. PASS has
 * no entry and so no note.
 */
const NOTES: Record<string, string> = {
  QMV_REJECT:
    '购物码已完成更换，但验证图片有误，请前往“微信物料助手”，重新截取对应货柜的审核进度图片，并重新上传，当前不影响货柜正常运营',
  AUDIT_NO_PASS:
    '购物码已完成更换，但微信物料审核不通过，请前往“微信物料助手”，再次上传物料信息后，重新提交验证图片！当前不影响货柜正常运营',
  AUDITING: '购物码已完成更换，验证图片审核中，不影响货柜正常运营',
  CANCEL: '购物码已完成更换，但微信物料审核不通过，微信物料作废，不影响货柜正常运营',
}

/** What the state means for the merchant, where it means anything. */
export const noteOf = ({ transformStatus, materialStatus }: MaterialTransformRecord) =>
  NOTES[(transformStatus === 'NOT_PASS' ? materialStatus : transformStatus) ?? '']
