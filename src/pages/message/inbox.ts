/*
 * Keeps the state of the message centre: the chosen kind, priority and read filter, two paged
 * lists and the unread counts. Changing a choice reloads whichever list is shown, and a change of
 * kind also fetches the counts. Neither list loads by itself; showing the page does that through
 * refresh, unless the user is back from a message's detail. Marking a message changes its row and
 * count in place, while marking all reads everything again.
 */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import * as api from '@/api/messages/message'
import { onOutdated, onShow, openPage } from '@/stack'
import { useUserStore } from '@/store/user'
import { dataOf, dataOrNone } from '@/utils/feedback'
import { toNumber } from '@/utils/format'
import { usePagedList } from '@/utils/pagedList'
import { answered } from '@/utils/records'

type Kind = api.MessageKind | 'FEEDBACK_PENDING'

export const KINDS: { name: string; kind: Kind }[] = [
  { name: '业务告警', kind: 'BUSINESS_ALARM' },
  { name: '系统公告', kind: 'SYSTEM_NOTICE' },
  { name: '品牌与营销', kind: 'BRAND_PROMOTION_NOTICE' },
  { name: '用户反馈', kind: 'FEEDBACK_PENDING' },
  { name: '其他', kind: 'OTHER_NOTICE' },
]

export const PRIORITIES: { name: string; priority: api.Priority }[] = [
  { name: '重要告警', priority: 'IMPORTANT_NOTICE' },
  { name: '普通告警', priority: 'GENERAL_NOTICE' },
]

export const READ_FILTERS: { title: string; value: api.ReadType }[] = [
  { title: '全部', value: 'ALL' },
  { title: '已读', value: 'READ' },
  { title: '未读', value: 'UN_READ' },
]

/**
 * The call that marks all as read has its own names for two of the kinds; the others pass through
 * unchanged.
 */
const noticeTypeOf = (kind: Kind): api.NoticeType =>
  kind === 'BUSINESS_ALARM' ? 'ORDER_NOTICE' : kind === 'FEEDBACK_PENDING' ? 'FEED_BACK_NOTICE' : kind

/** The message centre's lists, and its read marks. */
export function useInbox(firstPriority: api.Priority) {
  const user = useUserStore()
  const kind = ref<Kind>('BUSINESS_ALARM')
  const priority = ref(firstPriority)
  const readFilter = shallowRef(READ_FILTERS[0])
  const unread = reactive({ IMPORTANT_NOTICE: 0, GENERAL_NOTICE: 0 })

  const notifyReadType = computed(() => readFilter.value?.value ?? 'ALL')
  // Undefined for the other kinds, so a priority picked among the alarms doesn't narrow their
  // lists, yet is still there on return.
  const alarmPriority = computed(() => (kind.value === 'BUSINESS_ALARM' ? priority.value : undefined))

  const options = { pageSize: 10, immediate: false }
  const messages = usePagedList(
    (paging) =>
      api.getMessageList({
        ...paging,
        companyId: user.companyId,
        organizationId: user.organizationId,
        phone: user.userInfo?.mobile,
        notifyPushType: kind.value as api.MessageKind,
        notifyReadType: notifyReadType.value,
        priority: alarmPriority.value,
      }),
    { ...options, key: (message) => message.notifyRecordUserId },
  )
  const feedback = usePagedList(
    async (paging) => {
      const reply = await api.getExpectedGoods({ ...paging, notifyReadType: notifyReadType.value })
      // The page sits one level deeper in this reply, so it is taken out and wrapped again in the
      // form that the paged list expects.
      return answered(dataOrNone(reply)?.page ?? null)
    },
    { ...options, key: (wish) => wish.id },
  )
  const shown = computed(() => (kind.value === 'FEEDBACK_PENDING' ? feedback : messages))

  async function loadCounts() {
    if (kind.value !== 'BUSINESS_ALARM') return
    const counts = dataOrNone(await api.getNoticeMessageUnreadTotal()) ?? []
    // Zeroed only once the reply is here, so the old figures stand until then. A priority that the
    // reply leaves out ends at 0.
    Object.assign(unread, { IMPORTANT_NOTICE: 0, GENERAL_NOTICE: 0 })
    for (const each of counts)
      unread[each.priority === 'IMPORTANT_NOTICE' ? each.priority : 'GENERAL_NOTICE'] = toNumber(each.unreadNum)
  }

  const refresh = () => Promise.all([shown.value.refresh(), loadCounts()])
  watch([kind, priority, notifyReadType], () => shown.value.reload())
  watch(kind, loadCounts)
  onOutdated(refresh)

  async function readAll() {
    dataOf(await api.readAll({ noticeType: noticeTypeOf(kind.value), priority: alarmPriority.value }))
    await refresh()
  }

  // Under the unread filter a read message no longer belongs in the list, so the callback returns
  // undefined instead of a changed row.
  const showAsRead = (id: number) =>
    messages.update(id, (row) => (notifyReadType.value === 'UN_READ' ? undefined : { ...row, status: 'READ' }))

  /** So that a second tap before the reply doesn't lower the count again. */
  const beingMarked = new Set<number>()

  async function markRead({ notifyRecordUserId, status }: api.NotifyMessage) {
    if (beingMarked.has(notifyRecordUserId)) return
    if (status !== 'READ') {
      // Taken before the wait, because the user may switch priority meanwhile and the count to
      // lower is the one the message was listed under.
      const counted = priority.value
      beingMarked.add(notifyRecordUserId)
      // The id is released on failure too, so a failed mark can be tried again. The count is
      // lowered only after success.
      dataOf(await api.getDetailData({ notifyRecordUserId }).finally(() => beingMarked.delete(notifyRecordUserId)))
      unread[counted] = Math.max(0, unread[counted] - 1)
    }
    showAsRead(notifyRecordUserId)
  }

  /** Back from its detail the list keeps its place; back from anywhere else it is read anew. */
  let openedId: number | undefined

  function open({ notifyRecordUserId }: api.NotifyMessage) {
    // Set before the page opens, so that onShow finds it on the way back.
    openedId = notifyRecordUserId
    return Promise.all([
      kind.value !== 'OTHER_NOTICE' && api.addReadHis(notifyRecordUserId),
      openPage('/pages/message/detail/detail', { notifyRecordUserId, notifyPushType: kind.value }),
    ])
  }

  onShow(() => {
    const id = openedId
    // Cleared at once, so it counts for one return only and the next showing refreshes again.
    openedId = undefined
    return id === undefined ? refresh() : showAsRead(id)
  })

  return { kind, priority, readFilter, unread, messages, feedback, readAll, markRead, open }
}
