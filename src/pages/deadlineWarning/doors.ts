import type { DoorFilter, ExpiryRange, ExpiryWarningDoor } from '@/api/shelves/deadlineWarning'
import { doorKey, doorLabel } from '@/utils/cabinetCode'

export const NO_DOOR_TEXT = '请选择商品临期预警应用的货柜范围！'

export const ANY_DOOR: DoorFilter = { machineCode: '', machineName: '', groupId: '' }

/** A cabinet's only door has no name. */
export const doorNameOf = (door: ExpiryWarningDoor) =>
  Number(door.doors) > 1 && door.doorNum ? doorLabel(door.doorNum) : ''

export function doorsBut(doors: ExpiryWarningDoor[], others: ExpiryWarningDoor[]) {
  const keys = new Set(others.map(doorKey))
  return doors.filter((door) => !keys.has(doorKey(door)))
}

/** The code must be whole; of the name a piece will do. */
export const doorsMatching = (doors: ExpiryWarningDoor[], { machineCode = '', machineName = '' }) =>
  doors.filter(
    (door) => (!machineCode || door.machineCode === machineCode) && (door.machineName ?? '').includes(machineName),
  )

export const rangeOf = (doors: ExpiryWarningDoor[]): ExpiryRange => ({
  warnMachineType: 'PART',
  merchantMachineSkuList: doors.map((door) => ({ ...door, sourceType: 'ADVENT' })),
})
