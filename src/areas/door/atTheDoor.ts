import { watch } from 'vue'
import * as api from '@/api/door/replenishment'
import { onBackPress, usePage, useTitleBar } from '@/stack'
import { CallRepeated, HandledError, onRefusal, type Refusal, RequestError, UnknownOutcome } from '@/utils/errors'
import { $showModal, dataOf, dataOrNone, prompts, toast, useBusy } from '@/utils/feedback'
import { isEmpty } from '@/utils/format'
import type { ApiResponse, Maybe } from '@/utils/records'
import { ASK_FOR_ACTIVATION, PAST_THE_SCANNER } from './entering'
import type { Job } from './job'
import { inventoryData, mayHaveArrived, tallyData, type UnfinishedWork } from './unfinishedWork'

// What the pages of a job that is under way have in common.

const OPENING_LOCK = 3000

interface Kind<Goods> {
  unfinished: UnfinishedWork
  listGoods(job: Job): Promise<Goods>
  success: string
}

/** A distribution or a tally. */
export const REFILL: Kind<api.TallySku[]> = {
  unfinished: tallyData,
  listGoods: async ({ merchantId, machineId, doorNum }) =>
    dataOrNone(await api.getInventorySkuList({ merchantId, machineId, doorNum })) ?? [],
  success: '配货成功！',
}

export const COUNT: Kind<api.Inventory> = {
  unfinished: inventoryData,
  listGoods: async ({ inventoryId, machineCode, doorNum }) =>
    dataOf(await api.getInventoryData(inventoryId, { machineCode, doorNum })),
  success: '盘点完成！',
}

/** What is said of work that can't be sent again, since it may then be booked twice. */
const WARNINGS = {
  doubted: '作业已结束，可能已提交，请核对库存',
  outdated: '修改前的数据已提交，请核对库存',
}

/** Resolves once the user has closed the notice that the outcome is unknown. */
async function noticeClosed() {
  if (prompts.length > 0) await new Promise((resolve) => watch(() => prompts.length === 0, resolve, { once: true }))
}

export function useJob<Goods>(job: Job, { unfinished, listGoods, success }: Kind<Goods>) {
  const page = usePage()
  const isInDoubt = () => mayHaveArrived(unfinished.stageOf(job))

  function warning() {
    const stage = unfinished.stageOf(job)
    return stage === 'doubted' || stage === 'outdated' ? WARNINGS[stage] : undefined
  }

  /** Closes all pages of the job. What was entered stays on the phone, for the next scan of the door. */
  const leave = (text?: string) => page.finish(text, PAST_THE_SCANNER)

  /** Leaves a job that has been done or given up. */
  function end(text?: string) {
    unfinished.end(job)
    return leave(text)
  }

  /**
   * The back end has ended the job: by an earlier submission whose reply was lost, or because somebody else is at the
   * door. A page that shows what was entered `stays` where that may have arrived, so that it can be compared with the
   * stock.
   */
  function answerWithheld(code: number, { stays = false }) {
    const stage = unfinished.stageOnceWithheld(job, code === api.JOB_ENDED)
    if (stage === 'arrived') return end('已提交')
    const isNews = stage !== unfinished.stageOf(job)
    unfinished.update(job, { stage })
    const text = warning()
    if (stays && text) return toast(text)
    return leave(isNews ? text : undefined)
  }

  /** For what the back end gives only as long as the job is under way. */
  function unlessWithheld<Reply>(reading: Promise<Reply>, { stays = false } = {}) {
    function onWithheld({ msg, code }: Refusal) {
      toast(msg)
      return answerWithheld(code, { stays })
    }
    return reading.catch(onRefusal(Object.fromEntries(api.GOODS_WITHHELD.map((code) => [code, onWithheld]))))
  }

  /** They also tell whether a submission without a reply has arrived, since that ends the job. */
  const fetchGoods = (options?: { stays: boolean }) => unlessWithheld(listGoods(job), options)

  /** For a page that opens. A submission from before the app was closed would have ended the job long since. */
  function noteListed() {
    unfinished.update(job, { stage: 'open' })
  }

  /** Sends the job's work, and ends the job once that has arrived. */
  async function submit(write: () => Promise<ApiResponse<unknown>>) {
    const isFirst = !isInDoubt()
    const takeBack = unfinished.noteSent(job)
    try {
      dataOf(await write())
    } catch (error) {
      if (error instanceof UnknownOutcome) {
        await noticeClosed()
        await fetchGoods({ stays: true })
        toast('尚未确认提交成功，请重新提交')
      } else if (error instanceof RequestError && api.GOODS_WITHHELD.includes(Number(error.code))) {
        // A poor line may deliver a submission twice, and the first may have ended the job. So may somebody else.
        if (isFirst) unfinished.update(job, { stage: 'doubted' })
        await answerWithheld(Number(error.code), { stays: true })
      } else if (error instanceof RequestError || error instanceof CallRepeated) takeBack()
      throw error
    }
    await end(success)
  }

  /**
   * As `useBusy`, and the back key waits with the button. It could otherwise drop work that is then refused, or lead to
   * a page from which work that has been accepted is sent again. At other times `onBack` answers it, as in `onBackPress`;
   * a page without one leads back to the list, whose button checks first too.
   */
  function useSubmitting<Args extends unknown[]>(send: (...args: Args) => Promise<unknown>, onBack?: () => boolean) {
    const [start, isSubmitting] = useBusy(async (...args: Args) => {
      const text = warning()
      if (text) return toast(text)
      if (isInDoubt()) await fetchGoods({ stays: true })
      await send(...args)
    })
    function leaveInDoubt() {
      const stage = unfinished.stageOf(job)
      const outcome = stage === 'outdated' ? '修改前的数据已提交' : '上次提交的结果未知，可能已提交'
      const advice = stage === 'sent' ? '再次扫码时会核实' : '请先核对库存'
      const content = `${outcome}。${advice}，确定要退出吗？`
      void $showModal({ content }).then(() => leave())
      return true
    }
    onBackPress(() => isSubmitting.value || (!!onBack && (isInDoubt() ? leaveInDoubt() : onBack())))
    return [start, isSubmitting] as const
  }

  return { leave, end, unlessWithheld, fetchGoods, noteListed, submit, useSubmitting }
}

interface Opening<Id> {
  title: string
  open(door: Pick<Job, 'machineCode' | 'doorNum'>): Promise<ApiResponse<Id>>
  /** With the job's new id, if that has come. Reads the goods, and may give what shows them. */
  onOpened(id?: Id): Promise<(() => void) | undefined>
  leave(): Promise<void>
}

/**
 * The title bar, with its button "开门". Gives what comes before a submission that rests on the stock. Where the goods
 * haven't been read since the door was opened, they are now, and the submission ends, so that they can be looked at. Where
 * entered numbers are gone, it asks before those goods are booked as they are recorded.
 */
export function useDoorOpening<Id>(
  { machineType, machineCode, doorNum }: Job,
  { title, open, onOpened, leave }: Opening<Id>,
) {
  let lastOpening = -Infinity
  let isStockOld = false
  let readings = 0

  async function follow(id?: Id) {
    isStockOld = true
    const reading = ++readings
    const show = await onOpened(id)
    // One that has hung would bring back what was sold since.
    if (reading !== readings) return
    show?.()
    isStockOld = false
  }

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
    const opening = open({ machineCode, doorNum }).catch(onRefusal({ [api.NOT_ACTIVATED]: offerActivation }))
    const id = await opening.then(dataOf, async (error) => {
      if (!(error instanceof UnknownOutcome)) throw error
      // The door may stand open all the same.
      await noticeClosed()
      return undefined
    })
    await follow(id)
  }

  useTitleBar(() => ({ title: machineCode + title, onButton }))

  return async function settleStock(goods: readonly { skuName?: Maybe<string>; isOutdated: boolean }[]) {
    if (isStockOld) {
      await follow()
      toast('库存已更新，请核对后提交')
      throw new HandledError('the stock was old')
    }
    const names = goods.filter(({ isOutdated }) => isOutdated).map(({ skuName }) => isEmpty(skuName))
    if (names.length === 0) return
    const content = `确定按当前库存提交吗？以下商品的库存已变化，之前填写的数量已清除：${names.join('、')}`
    await $showModal({ content })
  }
}
