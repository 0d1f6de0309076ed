import type { Maybe } from './records'
import { type StateTag, selectDictLabelByCabinetType, type Tone } from './statusTexts'

interface Fittings {
  gravity?: string | null
  nfc?: string | null
  faceModeType?: string | null
}

const WORK_STATUS: Record<string, { label: string; type: Tone }> = {
  ABLE: { label: '启用中', type: 'success' },
  COMPANY_DISABLE: { label: '平台锁定', type: 'danger' },
  ORGANIZATION_DISABLE: { label: '已锁定', type: 'danger' },
  NOT_ACTIVE: { label: '未激活', type: 'info' },
}

const READERS: Record<string, string> = {
  ANT_NFC: 'NFC',
  ANT_NFC_RS485: 'NFC',
  ANT_NF_NFC: '脸N一体',
  ANT_NF_RS232: '脸N一体',
}
const FACE_PAYMENTS: Record<string, string> = { ALI: '支付宝刷脸', WECHAT: '微信刷脸' }

export const OFFLINE = 'MACHINE-OFFLINE-EXCEPTION'

const EXCEPTIONS: Record<string, string> = {
  [OFFLINE]: '离线',
  'MACHINE-TOP-CAMERA-EXCEPTION': '主摄异常',
  'MACHINE-ASS-CAMERA-EXCEPTION': '辅摄异常',
  'MACHINE-DOOR-OPEN-LOCK-DOWN-EXCEPTION': '门开锁关',
  'MACHINE-DOOR-DOWN-LOCK-OPEN-EXCEPTION': '门关锁开',
  'MACHINE-OFF-POWER-EXCEPTION': '断电',
  'LOCK-OFFLINE-EXCEPTION': '锁异常',
}

/** A cabinet's work status on its card; nothing for an unknown one. */
export const formatWorkStatus = (operaStatus: Maybe<string>) => WORK_STATUS[operaStatus ?? '']

/** The same where a list only tells the cabinets that work from all others. */
export const lockTag = (operaStatus: Maybe<string>): StateTag =>
  operaStatus === 'ABLE' ? { text: '启用中', type: 'success' } : { text: '已锁定', type: 'danger' }

const formatAccessoryType = ({ nfc, faceModeType }: Fittings) =>
  nfc === 'NONE' ? FACE_PAYMENTS[faceModeType ?? ''] : READERS[nfc ?? '']

/** How a door recognises goods and what it is paid with, as the props of a `qmv-tag`. */
export function formatDoorKind(door: Fittings) {
  const kind = selectDictLabelByCabinetType(door.gravity)
  const text = [kind, formatAccessoryType(door)].filter(Boolean).join('·')
  return { text, type: kind === '视觉柜' ? 'primary' : 'warning' } as const
}

/** One for each code; that of an unknown code is empty. */
export const exceptionLabels = (codes: Maybe<string[]>) => (codes ?? []).map((code) => EXCEPTIONS[code] ?? '')

/** Its code, and its name where it has one. */
export const cabinetText = ({
  machineCode,
  machineName,
}: Partial<Record<'machineCode' | 'machineName', Maybe<string>>>) =>
  [machineCode || '--', machineName].filter(Boolean).join(' | ')
