/*
 * Loads the region trees for the store and the bank at once, and the streets only when the chosen
 * store region has a city to list them for. The chosen paths are computed from the trees and the
 * draft, so they follow both.
 */
import { computed, reactive, watch } from 'vue'
import { getAllRegions } from '@/api/cabinets/cabinet'
import { getNextLevelRegions, getRegionTree } from '@/api/onboarding/payManage'
import { dataOrNone } from '@/utils/feedback'
import { useLoaded } from '@/utils/loaded'
import { answered } from '@/utils/records'
import type { Draft } from './draft'
import { bankPath, bankTree, storeRegion, storeTree } from './regions'

/** The lists that the store's address and the bank's area are chosen from, and what the draft has chosen. */
export function useRegions({ basic, settlement }: Draft) {
  const forStore = useLoaded(async () => answered(storeTree(dataOrNone(await getRegionTree()) ?? [])))
  const forBank = useLoaded(async () => answered(bankTree(dataOrNone(await getAllRegions()) ?? [])))
  const store = computed(() => storeRegion(forStore.data ?? [], basic))
  const streets = useLoaded(async () => answered(dataOrNone(await getNextLevelRegions(basic.storeCityCode)) ?? []), {
    immediate: false,
  })
  // The city can appear through a choice or through the tree arriving after a loaded draft.
  // Without one, nothing is requested.
  watch(
    () => store.value.streetsOf,
    (city) => city && streets.reload(),
  )

  return reactive({
    forStore,
    forBank,
    store,
    streets,
    bankPath: computed(() => bankPath(forBank.data ?? [], settlement)),
    // Only failed lists are loaded again; one that is loading or loaded is left alone.
    loadFailedAgain() {
      for (const list of [forStore, forBank]) if (list.status === 'failed') void list.reload()
      if (store.value.streetsOf && streets.status === 'failed') void streets.reload()
    },
  })
}
