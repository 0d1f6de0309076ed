import { computed, reactive, ref, shallowRef } from 'vue'
import {
  getCompanyMachineExt,
  getCompanyMachineTypeVO,
  getMachineDetail,
  getServiceId,
  type MachineDetail,
  type MachineId,
} from '@/api/cabinets/cabinet'
import { onOutdated, usePage } from '@/stack'
import { useDicts } from '@/store/dictData'
import { confirmWrite, type PromptOptions, whileReading } from '@/utils/feedback'
import { toNumber } from '@/utils/format'
import { briefly, hasCome, useLoaded } from '@/utils/loaded'
import type { ApiResponse } from '@/utils/records'
import { type DoorTab, doorTabs } from './doors'
import type { Equipment } from './operations'

export type Cabinet = ReturnType<typeof useCabinet>
export type Door = ReturnType<typeof useDoor>

/** A cabinet, read one door at a time. The page below shows all its doors on a card, and is told of each reading. */
export function useCabinet(id: MachineId, listedDoors?: string) {
  const page = usePage('/pages/containerDetail/containerDetail')
  const dicts = useDicts('machine_opera_door', 'machine_power_type', 'net_detay_type', 'net_speed_type')
  /** As last read, with whichever door. */
  const machine = shallowRef<MachineDetail>()
  const doors = computed(() => doorTabs(id, toNumber(machine.value?.doors ?? listedDoors), dicts.machine_opera_door))

  /** What was asked before a change says nothing about the cabinet after it. */
  let changes = 0

  async function read({ ref, number }: DoorTab) {
    const askedAt = changes
    const reply = await getMachineDetail(ref)
    if (reply.data && askedAt === changes) {
      machine.value = reply.data
      const { machineName, addressDetail, operaStatus, companyMachineStatusVOList: entries } = reply.data
      page.tell({
        machineId: id,
        machineName,
        addressDetail,
        operaStatus,
        doorNumber: number,
        doorStatus: entries?.[0]?.operaStatus,
      })
    }
    return reply
  }

  /** After a change, which may concern every door; the one that is shown reads itself. */
  function readOthers(shown: DoorTab) {
    changes++
    return Promise.all(doors.value.filter(({ number }) => number !== shown.number).map(read))
  }

  return reactive({ machine, doors, read, readOthers })
}

/** One door, for the whole life of the component that shows it. */
export function useDoor(cabinet: Cabinet, tab: DoorTab) {
  const { machineId } = tab.ref
  const unread = { immediate: false }
  const detail = useLoaded(() => cabinet.read(tab), unread)
  const traits = useLoaded(() => getCompanyMachineTypeVO(tab.ref), unread)
  const extension = useLoaded(() => getCompanyMachineExt({ machineId }), unread)
  const serviceId = useLoaded(() => getServiceId({ machineId }), unread)
  const fittings = [traits, extension, serviceId]

  // What the grid goes by. A later reply changes none of it, or the entries would move under the finger.
  const equipment = shallowRef<Equipment>({})
  const lacksFittings = ref(false)
  const isSettled = ref(false)

  async function readAll() {
    const fitted = Promise.all(fittings.map((part) => part.refresh()))
    await detail.refresh()
    await briefly(fitted)
    equipment.value = {
      ...traits.data,
      ...extension.data,
      // Of use only where the traits say that the cabinet neither weighs nor taps.
      hasServiceId: !!serviceId.data && hasCome(traits),
    }
    lacksFittings.value = !fittings.every(hasCome)
    isSettled.value = true
  }
  void readAll()

  function readAnew() {
    void cabinet.readOthers(tab)
    return whileReading(detail.refresh)
  }
  onOutdated(readAnew)

  return reactive({
    ...tab,
    detail,
    entry: computed(() => detail.data?.companyMachineStatusVOList?.[0]),
    equipment,
    isSettled,
    hasGaps: computed(() => lacksFittings.value || detail.status === 'failed'),

    /** Also what it is fitted with. */
    refresh: () => whileReading(readAll),
    readAnew,

    /** As `confirmWrite`. The cabinet is then read anew, unless the command changes nothing that is shown of it. */
    async command<T>(
      { changesNothing, ...question }: PromptOptions & { success?: string; changesNothing?: boolean },
      write: () => Promise<ApiResponse<T>>,
    ) {
      await confirmWrite(question, write)
      if (!changesNothing) void readAnew()
    },
  })
}
