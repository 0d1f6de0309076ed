import { defineStore } from 'pinia'
import { computed } from 'vue'
import { settings } from '@/settings'
import { openPage } from '@/stack'
import { hasPermission } from '@/utils/permissionUtil'
import { getCompanyId, getUsername } from '@/utils/storageUtil'

const TAP_PAUSE = 2000

/** The way to customer service, from the home tab and from "我的". */
export const useCustomerServiceStore = defineStore('customerService', () => {
  const isOffered = computed(
    () =>
      hasPermission('my_customer_privileges') &&
      getUsername() !== settings.customerServiceHiddenLoginName &&
      String(getCompanyId()) !== settings.customerServiceHiddenCompanyId,
  )

  let lastTap = -TAP_PAUSE

  /** Every tap, answered or not, starts the pause anew. */
  async function open() {
    const sinceLastTap = performance.now() - lastTap
    lastTap += sinceLastTap
    if (sinceLastTap >= TAP_PAUSE) await openPage('/pages/customerService/index')
  }

  return { isOffered, open }
})
