import { openOutside } from '@/utils/outside'
import type { Maybe, Numeric } from '@/utils/records'
import { stored } from '@/utils/storageUtil'

const PAY_ADDRESS = /^(https?|alipays?):\/\//i

/** The last payment of one kind that was begun outside the app. It is awaited until it is paid or replaced. */
function awaitedPayment(idKey: string, subjectKey: string, noticeKey: string) {
  const [getId, setId, removeId] = stored<Numeric>(idKey)
  const [getSubject, setSubject, removeSubject] = stored<string>(subjectKey)
  const [wantsNotice, setWantsNotice] = stored(noticeKey, true)

  return {
    wantsNotice,
    dismissNotice: () => setWantsNotice(false),
    idFor: (subject: Maybe<Numeric>) => (getSubject() === String(subject) ? getId() : undefined),

    /** False if another payment has taken its place. */
    forget(id: Numeric) {
      if (getId() !== id) return false
      removeId()
      removeSubject()
      return true
    },

    /** `subject` is what is paid for: only its page watches and warns. A failure is told and ends the action. */
    async leaveToPay(subject: Maybe<Numeric>, id: Numeric, url: Maybe<string>) {
      const earlier = [getId(), getSubject(), wantsNotice()] as const
      function keep(id: Numeric | undefined, subject: string | undefined, notice: boolean) {
        id === undefined ? removeId() : setId(id)
        subject === undefined ? removeSubject() : setSubject(subject)
        setWantsNotice(notice)
      }
      // Before leaving: the system may end the app as soon as another one is in front.
      keep(id, String(subject), true)
      try {
        await openOutside(url && PAY_ADDRESS.test(url) ? url : '', '无法打开支付页面')
      } catch (error) {
        keep(...earlier)
        throw error
      }
    },
  }
}

export type AwaitedPayment = ReturnType<typeof awaitedPayment>

/** Its subject is the organization. */
export const feePayment = awaitedPayment('onlinePaymentRecordId', 'cashToAlipay', 'showPayTips')
/** Its subject is the work order. */
export const workOrderPayment = awaitedPayment('workPaymentRecordId', 'workToAlipay', 'showWorkPayTips')
