import type { MachineDetail, MachineEditInfo } from '@/api/cabinets/cabinet'
import { maxLength, required } from '@/utils/rules'

/** What the editor is handed of a cabinet, seen at one of its doors. */
export const editInfoOf = (machine: MachineDetail, doorNumber: number): MachineEditInfo => ({
  machineId: machine.machineId,
  machineCode: machine.machineCode ?? '',
  machineName: machine.machineName ?? '',
  machineExtCode: machine.machineExtCode ?? '',
  addressId:
    String(machine.addressId ?? '')
      .split(',')
      .at(-1) ?? '',
  addressDetail: machine.addressDetail ?? '',
  sceneType: machine.sceneType ?? '',
  organizationName: machine.organizationName ?? '',
  remark: machine.remark ?? '',
  doors: doorNumber,
})

/** Keeps the letters, digits and signs of ASCII. */
export const cleanAssetCode = (text: string) => text.replace(/[^!-~]/g, '')

const filled = [required('信息未填写完整！')]

export const editRules = [
  { machineId: filled, machineCode: filled, machineName: filled, addressDetail: filled, sceneType: filled },
  // The fields take no more than this, but a stored text may be longer.
  {
    machineName: [maxLength(40, '货柜名称超出最大限制范围！')],
    addressDetail: [maxLength(36, '详细地址超出最大限制范围！')],
  },
]
