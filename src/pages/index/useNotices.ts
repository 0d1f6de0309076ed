import { computed, reactive } from 'vue'
import { getWorkOrderNotice } from '@/api/home/home'
import {
  getLoginUserBasePayInfoNotifyRecord,
  getNewNotice,
  type PayInfoNotice,
  type SystemNotice,
} from '@/api/messages/message'
import { getPayDataNew } from '@/api/organizations/operation'
import { capitalRiskQuery, judgeAccountStatus, onlinePaymentRecordHasReject } from '@/api/session/login'
import { useUserStore } from '@/store/user'
import { toNumber } from '@/utils/format'
import { hasPermission } from '@/utils/permissionUtil'
import { setShowAccountTips, stored } from '@/utils/storageUtil'
import { allSucceed, take } from './loads'
import { type StoredValueTip, storedValueTip } from './tips'

const [getNotifyRecordUserId, setNotifyRecordUserId] = stored<number>('notifyRecordUserId')

interface Raised {
  systemNotice?: SystemNotice
  /** Whether the next three are reason enough to open the sheet. */
  showAccountTips?: boolean
  /** Overdue fees, in yuan. */
  debt?: number
  showReject?: boolean
  storedValue?: StoredValueTip
  payInfoNotices?: PayInfoNotice[]
  showWorkOrder?: boolean
  showMerchantFile?: boolean
}

export type Notices = ReturnType<typeof useNotices>

/** What the notice sheet shows. Each reply raises its own entry, so the sheet grows as they come. */
export function useNotices() {
  const user = useUserStore()
  const raised = reactive<Raised>({})

  /** Each notice pops up once on a phone. */
  async function loadSystemNotice() {
    const { code, data } = await getNewNotice()
    if (code !== 200) return false
    const isNew = data && data.notifyRecordUserId !== getNotifyRecordUserId()
    raised.systemNotice = isNew ? data : undefined
    if (isNew) setNotifyRecordUserId(data.notifyRecordUserId)
    return true
  }

  const loadPayInfoNotices = () =>
    take(getLoginUserBasePayInfoNotifyRecord(), (notices) => {
      if (notices.length > 0) raised.payInfoNotices = notices
    })

  const loadWorkOrderNotice = () => take(getWorkOrderNotice(), (isWaiting) => (raised.showWorkOrder ||= isWaiting))

  const checkPayConfigs = () =>
    take(getPayDataNew({ organizationId: user.organizationId, ignoreQmvPayInfo: false }), (configs) => {
      if (user.isMerchant && configs.length === 0) raised.showMerchantFile = true
    })

  const load = () =>
    allSucceed([
      loadSystemNotice(),
      loadPayInfoNotices(),
      !hasPermission('index_work_order') || loadWorkOrderNotice(),
      checkPayConfigs(),
    ])

  const hasAccountTips = () => !!(raised.debt || raised.showReject || raised.storedValue)

  async function checkAccount() {
    // Tips that were in sight when the check began must not come back if the user closes them meanwhile.
    const wereShown = raised.showAccountTips
    const [account, rejection] = await Promise.all([judgeAccountStatus(), onlinePaymentRecordHasReject()])
    if (rejection.code === 200) raised.showReject = !!rejection.data
    // A rejected transfer is what has to be dealt with about the fees.
    const fees = raised.showReject ? undefined : await capitalRiskQuery()
    const debt = toNumber(fees?.data?.totalAmount)
    raised.debt = debt > 0 ? debt : undefined
    if (account.data) raised.storedValue = storedValueTip(account.data)
    raised.showAccountTips = hasAccountTips() && (raised.showAccountTips || !wereShown)
    return [account, rejection, fees].every((reply) => !reply || reply.code === 200)
  }

  /** A rejected transfer and a low balance stay raised: they show again with whatever tip comes next. */
  function close() {
    raised.systemNotice = raised.debt = raised.payInfoNotices = undefined
    raised.showAccountTips = raised.showWorkOrder = raised.showMerchantFile = false
    setShowAccountTips(false)
  }

  function closeForPayment() {
    close()
    raised.showReject = false
  }

  const hasTips = computed(
    () => !!(raised.showAccountTips || raised.payInfoNotices || raised.showWorkOrder || raised.showMerchantFile),
  )
  const isOpen = computed(() => hasTips.value || !!raised.systemNotice)

  return reactive({ raised, hasTips, isOpen, load, checkAccount, close, closeForPayment })
}
