import type { DoorCheckStatus } from '@/api/detection/detection'
import { selectDictLabelByCabinetType, type Tone } from '@/utils/statusTexts'

export const CHECKS = {
  wifi: { name: '网络', icon: 'network' },
  lock: { name: '门锁', icon: 'lock' },
  camera: { name: '摄像头', icon: 'takePhoto' },
  temperature: { name: '温度', icon: 'thermometer' },
  brightness: { name: '照明', icon: 'lighting' },
}

export type CheckKind = keyof typeof CHECKS
export type CheckChoice = CheckKind | 'all'

/** Only of these can the app open the door, and ask for the state of network, lock and cameras. */
export const isPlainVision = ({ nfc, gravity }: Partial<DoorCheckStatus>) =>
  (!nfc || nfc === 'NONE') && selectDictLabelByCabinetType(gravity) === '视觉柜'

export function detectionListOf(door: DoorCheckStatus) {
  const list: CheckKind[] = isPlainVision(door) ? ['wifi', 'lock', 'camera'] : []
  if (door.thermostatModeCode) list.push('temperature')
  if (door.lampModeCode) list.push('brightness')
  return list
}

const BASICS = [
  {
    field: 'powerStatus',
    dict: 'machine_power_status',
    tones: { POWERED: 'success', OFF_POWER: 'info' },
    advice: '链接电源或重新插拔电源',
  },
  {
    field: 'operaStatus',
    dict: 'machine_operate_status',
    tones: { ABLE: 'success', UNDISTRIBUTED: 'warning' },
    advice: '请至货柜详请恢复运营状态为在售',
  },
  {
    field: 'workStatus',
    dict: 'machine_work_status',
    tones: { ABLE: 'success', NOT_BELONG: 'warning' },
    advice: '解锁货柜(商户请联系上级组织解锁）',
  },
] as const

/** Power, operating and work status. One whose tone isn't "success" needs its advice followed. */
export const basicStatuses = (door: Partial<DoorCheckStatus>) =>
  BASICS.map(({ field, dict, tones, advice }) => {
    const code = door[field]
    return { code, dict, advice, tone: (tones as Record<string, Tone>)[code ?? ''] ?? 'danger' }
  })
