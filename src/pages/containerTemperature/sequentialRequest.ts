import type { MachineId } from '@/api/cabinets/cabinet'
import { type ControllerSetting, type ControllerValues, controllerSetters } from '@/api/temperatures/temperature'
import { dataOf } from '@/utils/feedback'

/** The controller takes one value at a time. The first refusal ends the run; what was set before it stays set. */
export async function requestByOrder<Name extends ControllerSetting>(
  machineId: MachineId,
  order: readonly Name[],
  values: Pick<ControllerValues, Name>,
) {
  for (const name of order) dataOf(await controllerSetters[name](machineId, values[name]))
}
