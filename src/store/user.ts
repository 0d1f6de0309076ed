import { defineStore } from 'pinia'
import { computed } from 'vue'
import { featureGrayCheck, loginOrganization, logout } from '@/api/session/login'
import { forgetPhotos } from '@/platform/container'
import { push } from '@/platform/push'
import { HOME_PAGE, LOGIN_PAGE } from '@/routes'
import { closeBetween, relaunch, relaunchBeneath } from '@/stack'
import { dataOf, withData, withOverlay } from '@/utils/feedback'
import { briefly } from '@/utils/loaded'
import type { Operator } from '@/utils/login'
import { isMerchant } from '@/utils/organizationTree'
import type { Organization } from '@/utils/records'
import { raiseSessionNumber, storeTokens } from '@/utils/request/session'
import { baseUrl } from '@/utils/request/wire'
import * as storage from '@/utils/storageUtil'
import { globalData } from './globalData'
import { switchTheme } from './theme'

/** Only a completed choice of organization makes a session; tokens alone don't. */
export const isSignedIn = () =>
  storage.getCheckAgreement() === true && storage.getToken() !== '' && !!storage.getUserInfo()

function forgetHandOvers() {
  storage.removeMachineSearchInfo()
  storage.removeOrderConfigInfo()
  storage.removeOrgManageInfo()
  globalData.machineCode = ''
}

/** The session. It lives in storage, where the request layer and the permission test read it too. */
export const useUserStore = defineStore('user', () => {
  const userInfo = computed(storage.getUserInfo)
  const organizationInfo = computed(storage.getOrganizationInfo)

  function clearSession() {
    // Or the phone would go on showing this user's alarms to the next.
    if (storage.getUserInfo()) push((service) => service.release())
    raiseSessionNumber()
    storage.setCheckAgreement(false)
    storage.removeToken()
    storage.removeExpiresIn()
    storage.removeBaseUrl()
    storage.removeAuthRole()
    storage.removeUserInfo()
    storage.removeCompanyId()
    storage.removeOrganizationId()
    storage.removeOrganizationInfo()
    storage.removeGrayCheck()
    forgetHandOvers()
  }

  /** Every later call goes to this back end, with its tokens. */
  function SetLoginInfo(operator: Operator) {
    clearSession()
    storeTokens(operator.tokens)
    storage.setBaseUrl(operator.baseUrl)
  }

  async function readUserInfo(organization: Organization) {
    const info = dataOf(withData(await loginOrganization(organization), '获取用户信息失败，请重试'))
    return { ...info, permissions: info.permissions ?? [], roles: info.roles?.length ? info.roles : ['ROLE_DEFAULT'] }
  }

  /** For whoever has changed their own name. A change of rights has its own prompt. */
  async function refreshUserInfo() {
    if (organizationInfo.value) storage.setUserInfo(await readUserInfo(organizationInfo.value))
  }

  /** Ids, record and rights change together or not at all; a failure is told and ends the action. */
  async function GetInfo(organization: Organization, closePages?: () => Promise<void>) {
    const info = await readUserInfo(organization)
    // Not before, or a failure would cost the user these pages; nor later, as they end their work in their organization.
    await closePages?.()
    raiseSessionNumber()
    storage.setUserInfo(info)
    storage.setAuthRole(info.authRole ?? '')
    // The flag is the company's, and the check of the next one may fail.
    if (String(info.loginCompanyId) !== String(storage.getCompanyId())) storage.removeGrayCheck()
    storage.setCompanyId(info.loginCompanyId)
    storage.setOrganizationId(info.loginOrganizationId)
    storage.setOrganizationInfo(organization)
    storage.markSignedIn()
    storage.setShowAccountTips(true)
  }

  /** Completes a login or changes the organization. The tabs are built anew, starting with home. */
  async function enterOrganization(organization: Organization) {
    // Nobody can go back meanwhile, or the app would change under a page that was left.
    await withOverlay(() => GetInfo(organization))
    switchTheme()
    forgetHandOvers()
    await relaunch(HOME_PAGE)
  }

  /** For a notice of another organization: the page on top stays, and so do the theme and each tab's chosen list. */
  async function changeOrganizationBeneath(organization: Organization) {
    await GetInfo(organization, closeBetween)
    storage.setMachineSearchInfo({
      ...storage.getMachineSearchInfo(),
      searchKey: null,
      searchValue: null,
      machineFrom: null,
    })
    await relaunchBeneath(HOME_PAGE)
    // The flag is the company's, and an order is opened before the home tab has asked for it. The change holds without it.
    await briefly(GetGrayCheck().catch(() => {}))
  }

  async function GetGrayCheck() {
    const companyId = storage.getCompanyId()
    if (!companyId) return
    const reply = await featureGrayCheck({ featureKey: 'new-order-flow', companyId })
    if (reply.code === 200) storage.setGrayCheck(reply.data === true)
  }

  /** Ends the session on this phone and starts over on the login page. */
  function leaveSession() {
    clearSession()
    forgetPhotos()
    return relaunch(LOGIN_PAGE)
  }

  /** The phone forgets first, so a back end that is out of reach can't keep anybody logged in. */
  async function LogOut() {
    const [token, backEnd] = [storage.getToken(), baseUrl()]
    const left = leaveSession()
    if (token) void logout(token, backEnd)
    await left
  }

  return {
    userInfo,
    organizationInfo,
    companyId: computed(storage.getCompanyId),
    organizationId: computed(storage.getOrganizationId),
    /** A merchant runs cabinets; any other organization groups merchants. */
    isMerchant: computed(() => isMerchant(organizationInfo.value)),
    isTopLevel: computed(() => Number(organizationInfo.value?.organizationLevel) === 1),
    clearSession,
    SetLoginInfo,
    refreshUserInfo,
    enterOrganization,
    changeOrganizationBeneath,
    GetGrayCheck,
    leaveSession,
    LogOut,
  }
})
