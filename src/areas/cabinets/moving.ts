import { checkMachineWorkOrderRisk, type MachineId } from '@/api/cabinets/cabinet'
import { openPage, useDialogs } from '@/stack'
import { dataOf } from '@/utils/feedback'
import MachineChangePopup from './MachineChangePopup.vue'

/** Gives the way to another organization: first its choice, unless work orders hold some of the cabinets back. */
export function useMove() {
  const showDialog = useDialogs()

  return async function beginMove(machineIds: MachineId[], from: 'list' | 'detail') {
    const risks = dataOf(await checkMachineWorkOrderRisk(machineIds)) ?? []
    if (risks.length > 0) return showDialog(MachineChangePopup, { risks })
    await openPage('/pages/container/changeOrganization/changeOrganization', { from }, machineIds)
  }
}
