import { watch } from 'vue'
import { inForeground } from '@/platform/lifecycle'
import { LOGIN_PAGE } from '@/routes'
import { relaunch, topPage } from '@/stack'
import { isSignedIn } from '@/store/user'
import { useVersionStore } from '@/store/version'
import { setShowAccountTips } from '@/utils/storageUtil'

async function onForeground() {
  // Open pages are left alone: reading a verification code in another app must not lose the form.
  if (!isSignedIn() && !topPage.value?.route.open) await relaunch(LOGIN_PAGE)
  // Not awaited: outside a component Vue would log a failed call as an error, though the user has been told.
  void useVersionStore().updateApp()
}

/** What the app does at its start, at each return to the foreground and when it leaves it. */
export function followForeground() {
  watch(inForeground, (active) => (active ? void onForeground() : setShowAccountTips(true)), { immediate: true })
}
