/*
 * Feeds the goods picker from one of four sources, behind a single paged list. Without an order it
 * loads the door's goods on sale at once. With an order it waits for the cabinet's type, because
 * that decides the first tab: a weighing cabinet starts on its current goods, another one on the
 * library. The tab, the library and the search texts are shared state that `fetchGoods` reads on
 * each load, so they must be set before the list reloads.
 */
import { computed, ref, shallowRef, watch } from 'vue'
import type { DoorRef } from '@/api/cabinets/cabinet'
import { getGoodsList } from '@/api/door/replenishment'
import type { SkuGroup } from '@/api/goods/goods'
import { getCurrentGoods, getHistoricalGoods, type PickedGoods, selectSkuInGroup } from '@/api/goods/goodsPicker'
import { getLibraryList, getMachineIsGravityApi } from '@/api/shelves/doorGoods'
import { dataOrNone } from '@/utils/feedback'
import { useLoaded } from '@/utils/loaded'
import { usePagedList } from '@/utils/pagedList'
import type { PageQuery, PageResult } from '@/utils/records'
import { isGravity } from '@/utils/statusTexts'

const TABS = [
  { name: '货柜历史商品', value: 'history' },
  { name: '商品库', value: 'library' },
  { name: '货柜当前商品', value: 'current' },
] as const

type Tab = (typeof TABS)[number]['value']

/** What the picker lists: the goods on sale at the door or, for an order, those of a tab. Never those that are held. */
export function useOffer(
  door: DoorRef,
  held: readonly { skuId: number | string }[],
  order?: { orderId: string; merchantId?: string },
) {
  // Ids come as numbers or strings, so both sides are compared as strings; otherwise a held 5
  // would not match "5".
  const heldIds = new Set(held.map(({ skuId }) => String(skuId)))
  const cabinetType = useLoaded(() => getMachineIsGravityApi(door), { immediate: !!order })
  const isWeighing = computed(() => isGravity(cabinetType.data))
  const tab = ref<Tab>('library')
  const library = shallowRef<SkuGroup>()
  let searched = { skuName: '', barCode: '' }

  async function fetchGoods(paging: PageQuery): Promise<PageResult<PickedGoods> | null | undefined> {
    const search = { skuName: searched.skuName, barcode: searched.barCode }
    if (!order) return { records: dataOrNone(await getGoodsList({ ...door, ...search }))?.onLineSkuList }
    const { orderId, merchantId: organizationId } = order
    if (tab.value === 'current') return dataOrNone(await getCurrentGoods({ ...paging, ...search, orderId }))
    if (tab.value === 'history') {
      const sold = dataOrNone(await getHistoricalGoods({ ...searched, orderId }))
      return { records: sold?.map((goods) => ({ ...goods, selectType: 'history' })) }
    }
    if (!library.value) {
      const usable = dataOrNone(await getLibraryList({ machineId: door.machineId, organizationId }))
      // A library that was picked while the request ran is kept; the first usable one only fills a
      // gap.
      library.value ??= usable?.[0]
    }
    const skuGroupId = library.value?.skuGroupId
    // Without any usable library there is nothing to ask for, and the list stays empty.
    return skuGroupId === undefined ? null : dataOrNone(await selectSkuInGroup({ ...paging, ...search, skuGroupId }))
  }

  async function fetchOffered(paging: PageQuery) {
    const found = await fetchGoods(paging)
    const records = found?.records?.filter(({ skuId }) => !heldIds.has(String(skuId)))
    // The paged list takes a whole reply, so the page is wrapped as a successful one. `pages` is
    // passed on as received, counted before the held goods were filtered out.
    return { code: 200, message: '', data: { records, pages: found?.pages } } as const
  }

  const list = usePagedList(fetchOffered, { key: (row) => row.skuId, immediate: !order })

  function showTab(value: Tab) {
    tab.value = value
    return list.reload()
  }

  watch(
    () => cabinetType.status,
    (status) => status === 'loaded' && showTab(isWeighing.value ? 'current' : 'library'),
  )

  return {
    list,
    cabinetType,
    isWeighing,
    tab,
    library,
    showTab,
    /** A weighing cabinet can only charge for what is on sale in it, which its past goods aren't. */
    tabs: computed(() => TABS.slice(isWeighing.value ? 1 : 0)),
    canPick: (goods: PickedGoods) =>
      !isWeighing.value || tab.value !== 'library' || goods.gravityAntStatus === 'MODEL_COMPLETE',
    search(texts: typeof searched) {
      searched = texts
      // Before the type of an order's cabinet is known, the texts are just stored. The watcher's
      // `showTab` then makes the first load with them.
      return order && cabinetType.status !== 'loaded' ? undefined : list.reload()
    },
  }
}
