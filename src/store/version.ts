import { defineStore } from 'pinia'
import { computed, shallowRef, watch } from 'vue'
import { getAndroidLowerVersion, getIosLowerVersion } from '@/api/versions/appVersion'
import { isPhone, platformName } from '@/platform/device'
import { findNewerRelease, type Release } from '@/platform/upgradeCheck'
import { settings } from '@/settings'
import { closeOverlay, openOverlay } from '@/stack'
import { CallDropped } from '@/utils/errors'
import { toast } from '@/utils/feedback'
import { openOutside } from '@/utils/outside'
import { stored } from '@/utils/storageUtil'
import { compareVersions } from '@/utils/version'

const [getLocalVersion, setLocalVersion] = stored<string>('localVersion')
const [getShowUpdateModal, setShowUpdateModal] = stored<boolean>('showUpdateModal')

async function askLowestVersion() {
  for (;;) {
    try {
      return await (platformName === 'ios' ? getIosLowerVersion : getAndroidLowerVersion)(settings.version)
    } catch (error) {
      // A login or logout drops the calls under way, and must not get anybody past a forced update.
      if (!(error instanceof CallDropped)) throw error
    }
  }
}

const openDownload = (release?: Release) => openOutside(release?.url ?? '', '无法打开更新地址，请稍后重试')

export const useVersionStore = defineStore('version', () => {
  const newer = shallowRef<Release>()
  /** What the update page shows; the page is open as long as there is one. */
  const updateInfo = shallowRef<Release & { isForcedUpdate: boolean }>()
  let lastCheck = 0

  watch(updateInfo, (info) => void (info ? openOverlay('/pages/forcedUpdating/forcedUpdating') : closeOverlay()))

  /** Sets or clears the update mark. */
  async function checkVersion() {
    const release = await findNewerRelease()
    newer.value = release ?? undefined
    return release
  }

  /** The user asks for the update. */
  async function updateByHand() {
    if (!newer.value) toast('当前已是最新版本')
    else if (platformName === 'ios') await openDownload(newer.value)
    else updateInfo.value ??= { ...newer.value, isForcedUpdate: false }
  }

  /** At each return to the foreground: forces an update, offers each new version until it is declined, or lets go. */
  async function updateApp() {
    // A browser always has the newest version, and no store would let it go on.
    if (!isPhone) return
    const check = ++lastCheck
    const lowest = await askLowestVersion()
    if (lowest.code !== 200) return
    const release = await checkVersion()
    if (check !== lastCheck) return
    const isForcedUpdate = compareVersions(settings.version, lowest.data) < 0

    if (release === null || (updateInfo.value?.isForcedUpdate && !isForcedUpdate)) updateInfo.value = undefined
    else if (release) {
      if (isForcedUpdate || release.version !== getLocalVersion()) setShowUpdateModal(true)
      setLocalVersion(release.version)
      if (getShowUpdateModal() !== false) updateInfo.value = { ...release, isForcedUpdate }
    }
  }

  function declineUpdate() {
    setShowUpdateModal(false)
    updateInfo.value = undefined
  }

  return {
    showDot: computed(() => !!newer.value),
    updateInfo,
    checkVersion,
    updateByHand,
    updateApp,
    acceptUpdate: () => openDownload(updateInfo.value),
    declineUpdate,
  }
})
