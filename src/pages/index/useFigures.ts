/*
 * Loads the figures, banners and to-dos of the home tab and gathers them in one reactive object.
 * `load` starts its calls together, and each reply writes its own part, so the figures turn up
 * independently and a refusal of one leaves the others in place. The joint result is true only if
 * each load succeeded, where one that is skipped for want of a right counts as a success.
 * `loadSales` can also run alone, to switch the period.
 */
import { computed, reactive, ref } from 'vue'
import * as api from '@/api/home/home'
import { getAuditNum } from '@/api/modeling/modeling'
import { getStockoutData } from '@/api/stock/stock'
import { getTabCount } from '@/api/workOrders/workOrder'
import { useUserStore } from '@/store/user'
import { toNumber } from '@/utils/format'
import { useLoaded } from '@/utils/loaded'
import { hasPermission } from '@/utils/permissionUtil'
import type { Maybe, Numeric } from '@/utils/records'
import { type OrderList, type Period, rangeOf } from './counts'
import type { Badges } from './entries'
import { allSucceed, take } from './loads'

/** What the home tab counts and offers. A figure is undefined until a reply has given it. */
export function useFigures() {
  const user = useUserStore()

  const period = ref<Period>('今日')
  // Kept by their range of time, so that neither a late reply nor midnight puts them under another period's name.
  const salesByRange = reactive(new Map<string, api.SalesFigures>())
  // The key under which `sales` is looked up. It changes before the reply comes, so a range
  // without kept figures shows undefined at first.
  const shownRange = ref('')

  // Without an argument this reloads the period in view. Going from 今日 to 昨日 and back on the same
  // day shows the kept figures at once while a fresh reply is fetched.
  function loadSales(chosen = period.value) {
    const range = rangeOf(chosen)
    const key = `${range.startTime}-${range.endTime}`
    period.value = chosen
    shownRange.value = key
    return take(api.getFirstDataStatistics(range), (sales) => salesByRange.set(key, sales))
  }

  const cabinets = ref<api.CabinetCounts>()
  const orders = reactive<Partial<Record<OrderList, Maybe<Numeric>>>>({})
  const badges = reactive<Badges>({})
  const banners = ref<api.Activity[]>([])
  const isStock = ref('1')
  const todos = useLoaded(api.getToDoList, { immediate: false })

  // The old number is cleared first, so it is gone during the call and stays gone if no data
  // comes. The badge is the sum of four counts: 2, 1, 0 and 3 give 6.
  function loadWorkOrderNum() {
    badges.workOrderNum = undefined
    return take(getTabCount({ currentProcessing: 0 }), (counts) => {
      const waiting = [counts.waitCheckCount, counts.waitBackPartCount, counts.waitPayCount, counts.rejectCount]
      badges.workOrderNum = waiting.reduce<number>((sum, count) => sum + toNumber(count), 0)
    })
  }

  // The outcome is read from the status after the refresh, to give the boolean that `allSucceed`
  // expects.
  async function loadTodos() {
    await todos.refresh()
    return todos.status !== 'failed'
  }

  // For anyone but a merchant this is a plain `true` without a call, and `isStock` keeps its "1".
  // A merchant without a configured value gets "1" too.
  const loadTallyMode = () =>
    !user.isMerchant ||
    take(
      api.getConfigDetail({ configCode: 'INVENTORY_TALLY_TYPE' }),
      (data) => (isStock.value = data.configValue ?? '1'),
    )

  const loadOrders = () =>
    allSucceed([
      take(api.getAbnormalNumData(), (data) => (orders.abnormalOrder = data.abnormalOrderTotalNum)),
      take(api.getComplaintNumData(), (data) => (orders.complaintsOrder = data.complaintOrderTotalNum)),
      take(api.getUnPayNumData(), (count) => (orders.unPayedOrder = count)),
      !hasPermission('index_notShopping_data') ||
        take(api.getNotShoppingNumData(), (count) => (orders.saleOrder = count)),
    ])

  const loadCabinets = () =>
    allSucceed([
      take(api.getMachineData(), (counts) => (cabinets.value = counts)),
      take(getStockoutData(), (count) => (badges.stockoutNum = toNumber(count))),
    ])

  const loadAuditNum = () => take(getAuditNum(), (count) => (badges.auditNum = toNumber(count)))

  const load = () =>
    allSucceed([
      loadCabinets(),
      loadSales(),
      loadOrders(),
      loadAuditNum(),
      !hasPermission('index_work_order') || loadWorkOrderNum(),
      !hasPermission('index_todo_list') || loadTodos(),
      take(api.getActivityBanner(), (activities) => (banners.value = activities)),
      loadTallyMode(),
    ])

  const sales = computed(() => salesByRange.get(shownRange.value))
  return reactive({
    period,
    sales,
    cabinets,
    orders,
    badges,
    banners,
    isStock,
    todos,
    loadSales,

    load,
  })
}
