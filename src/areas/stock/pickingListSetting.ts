import { computed } from 'vue'
import { getConfigDetail } from '@/api/home/home'
import { useLoaded } from '@/utils/loaded'

/** Whether the organization works with picking lists. It does until its setting says otherwise. */
export function usePickingListSetting({ immediate = true } = {}) {
  const setting = useLoaded(() => getConfigDetail({ configCode: 'USED_REPLENISHMENT' }), { immediate })
  return { isReplenishment: computed(() => (setting.data?.configValue ?? 'true') === 'true'), read: setting.refresh }
}
