/*
 * Keeps the unread number on the bell and on the app's badge alike. Each show binds the push
 * service to the account and clears its notifications, but reloads the number only after a visit
 * to the message centre, so the first number needs a call of `load`.
 */
import { reactive, ref, watch } from 'vue'
import { getNoticeNum } from '@/api/home/home'
import { addReadHis, type SystemNotice } from '@/api/messages/message'
import { push } from '@/platform/push'
import { onShow, openPage, topPage } from '@/stack'
import { useUserStore } from '@/store/user'
import { toNumber } from '@/utils/format'
import { readsOfComponent } from '@/utils/request/session'

/** The bell's number, the app's badge that repeats it, and the ways to the messages: by bell, notice or push. */
export function useMessages() {
  const user = useUserStore()
  const unReadNum = ref(0)
  const own = readsOfComponent()
  let wasInCentre = false
  // The flag stays set when the centre is left, until the next show resets it.
  watch(topPage, (page) => (wasInCentre ||= page?.path === '/pages/message/message'))

  async function load() {
    const { code, data } = await own(getNoticeNum)
    if (code !== 200) return false
    const count = toNumber(data)
    unReadNum.value = count
    push((service) => service.setBadge(count))
    return true
  }

  const openCentre = (priority?: string) => openPage('/pages/message/message', { type: priority })

  // The reload waits for the mark as read, or the number could still include this notice.
  const openNotice = ({ notifyRecordUserId }: SystemNotice) =>
    Promise.all([
      addReadHis(notifyRecordUserId).then(load),
      openPage('/pages/message/detail/detail', { notifyRecordUserId, notifyPushType: 'SYSTEM_NOTICE' }),
    ])

  push((service) => service.listen({ onMessage: (message) => push(() => service.notify(message)), onTap: openCentre }))

  onShow(async () => {
    const account = user.userInfo?.mobile
    if (account) push((service) => service.bind(account))
    push((service) => service.clearNotifications())
    if (!wasInCentre) return
    // Reset before the wait, so that a visit during the reload isn't forgotten.
    wasInCentre = false
    await load()
  })

  return reactive({ unReadNum, load, openCentre, openNotice })
}
