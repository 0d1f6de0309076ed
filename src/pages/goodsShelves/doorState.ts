import { computed } from 'vue'
import { getBrandPolicy, getMaxCapacity, type ShelfDoor } from '@/api/shelves/doorGoods'
import { isNumEmpty } from '@/utils/format'
import { useLoaded } from '@/utils/loaded'

export type DoorQuery = Record<keyof ShelfDoor, string> & Partial<Record<'merchantId' | 'doors', string>>

export const doorIn = ({ machineId = '', machineCode = '', doorNum = '' }: Partial<DoorQuery>): ShelfDoor => ({
  machineId,
  machineCode,
  doorNum,
})

/** How many goods the door can hold, and how many of these places are reserved for brands. */
export function usePlaces(door: ShelfDoor) {
  const most = useLoaded(() => getMaxCapacity(door))
  const policies = useLoaded(() => getBrandPolicy(door))
  return {
    maxCapacity: computed(() => isNumEmpty(most.data)),
    brands: computed(() => policies.data?.[0]?.brandList ?? []),
    refreshPlaces: () => Promise.all([most.refresh(), policies.refresh()]),
  }
}
