/*
 * Opens the shelves page for one door, which travels both as a number and as a code; a missing
 * machine code becomes an empty string.
 */
import type { MachineDetail } from '@/api/cabinets/cabinet'
import { openPage } from '@/stack'
import type { DoorTab } from './doors'

export function openShelves({ machineCode, merchantId, doors }: MachineDetail, { ref, number }: DoorTab) {
  const { machineId, doorNum } = ref
  const query = { machineCode: machineCode ?? '', machineId, doorNumNew: number, doorNum, merchantId, doors }
  return openPage('/pages/goodsShelves/goodsShelves', query)
}
