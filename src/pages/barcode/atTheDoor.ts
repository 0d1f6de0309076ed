import { GOODS_WITHHELD, NOT_ACTIVATED } from '@/api/replenishment'
import { onBackPress, usePage, useTitleBar } from '@/stack'
import { onRefusal, RequestError } from '@/utils/errors'
import { $showModal, dataOf, toast, useBusy } from '@/utils/feedback'
import type { ApiResponse } from '@/utils/records'
import { ASK_FOR_ACTIVATION, PAST_THE_SCANNER } from './entering'
import type { Job } from './job'

// What the pages of a job that is under way have in common.

const OPENING_LOCK = 3000

type Leave = (text?: string) => Promise<void>

/** Gives the way out of a job that has ended: its record goes, and so do all its pages. */
export function useLeaving(record: { end(): void }): Leave {
  const page = usePage()
  return (text) => {
    record.end()
    return page.finish(text, PAST_THE_SCANNER)
  }
}

/**
 * As `useBusy`, and the back key waits with the button. It could otherwise drop work that is then refused, or lead to
 * a page from which work that has been accepted is sent again. At other times `onBack` answers it, as in `onBackPress`.
 */
export function useSubmitting<Args extends unknown[]>(send: (...args: Args) => Promise<unknown>, onBack = () => false) {
  const [submit, isSubmitting] = useBusy(send)
  onBackPress(() => isSubmitting.value || onBack())
  return [submit, isSubmitting] as const
}

/** For `.catch` on the call for a job's goods. */
export const leaveIfWithheld = (leave: Leave) => async (error: unknown) => {
  if (error instanceof RequestError && GOODS_WITHHELD.includes(Number(error.code))) await leave()
  throw error
}

interface Opening<Id> {
  title: string
  open(door: Pick<Job, 'machineCode' | 'doorNum'>): Promise<ApiResponse<Id>>
  /** With the job's new id. */
  onOpened(id: Id): Promise<unknown>
  leave: Leave
}

/** The title bar, with its button "开门". */
export function useDoorOpening<Id>(
  { machineType, machineCode, doorNum }: Job,
  { title, open, onOpened, leave }: Opening<Id>,
) {
  let lastOpening = -Infinity

  async function offerActivation() {
    const notice = {
      warning: '开门失败, 货柜未激活。',
      content: '请至首页—运营中心激活货柜。',
      tip: ASK_FOR_ACTIVATION,
    }
    await $showModal({ ...notice, confirmVal: '去激活' })
    await leave()
  }

  async function onButton() {
    if (machineType === 'weight') return toast('此类型货柜只支持扫码开门！')
    if (performance.now() - lastOpening < OPENING_LOCK) return toast('请勿连续点击')
    await $showModal({ title: '开门确认提醒', content: '下发远程开门指令？确认前请确保您在货柜面前！' })
    lastOpening = performance.now()
    await onOpened(dataOf(await open({ machineCode, doorNum }).catch(onRefusal({ [NOT_ACTIVATED]: offerActivation }))))
  }

  useTitleBar(() => ({ title: machineCode + title, onButton }))
}
