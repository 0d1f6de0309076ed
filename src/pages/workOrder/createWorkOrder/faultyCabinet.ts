import { computed, onUnmounted, reactive, shallowRef } from 'vue'
import { type FaultyCabinet, getMachineData } from '@/api/workOrders/workOrder'
import { dataOrNone, toast } from '@/utils/feedback'
import { toNumber } from '@/utils/format'
import { optionOf } from '../facts'
import { type Draft, doorOptions } from './draft'

const TYPING_PAUSE = 500

/** Keeps the draft's door among those of the cabinet that its code names right now. */
export function useFaultyCabinet(draft: Pick<Draft, 'machineCode' | 'doorNum'>) {
  const found = shallowRef<FaultyCabinet>()
  const doors = computed(() => doorOptions(toNumber(found.value?.doors)))
  let typing: ReturnType<typeof setTimeout> | undefined
  onUnmounted(() => clearTimeout(typing))

  /** True if there is such a cabinet; otherwise the user has been told. */
  async function lookUp() {
    clearTimeout(typing)
    if (found.value) return true
    const asked = draft.machineCode
    const machineCode = asked.trim()
    const cabinet = machineCode ? dataOrNone(await getMachineData({ machineCode })) : undefined
    if (asked !== draft.machineCode) return false
    found.value = cabinet ?? undefined
    if (!cabinet) toast('未查询到该货柜')
    else if (!optionOf(doors.value, draft.doorNum)) draft.doorNum = 1
    return !!cabinet
  }

  /** A scanned code comes with its door, and is looked up at once. A typed one may be a slip, and leaves the door. */
  function change(machineCode: string, doorNum?: number) {
    clearTimeout(typing)
    found.value = undefined
    Object.assign(draft, { machineCode, doorNum: doorNum ?? draft.doorNum })
    if (machineCode.trim()) typing = setTimeout(lookUp, doorNum ? 0 : TYPING_PAUSE)
  }

  if (draft.machineCode) void lookUp()
  return reactive({ found, doors, lookUp, change })
}
