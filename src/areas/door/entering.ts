import { onUnmounted } from 'vue'
import * as api from '@/api/door/replenishment'
import { openPage, outdateTab, useIsShown, usePage } from '@/stack'
import { uploadAlisLog } from '@/utils/api/aliYunLog'
import { doorSuffix } from '@/utils/cabinetCode'
import { formatTimestamp } from '@/utils/dates'
import { HandledError, onRefusal, Refusal, RequestError } from '@/utils/errors'
import { $showModal, dataOf, toast, toastSuccess } from '@/utils/feedback'
import { workOwner } from '@/utils/request/session'
import { type Entry, type Job, pickingListNotice } from './job'
import { inventoryData, mayHaveArrived, supersede, tallyData, type Unfinished } from './unfinishedWork'

/** `type` 1 refills a door, 2 counts its stock; `isStock` is the way of refilling as it was last read. */
export type EntryQuery = { from: 'replenish' | 'active'; type?: '1' | '2'; isStock?: string }

/** The way back from every page of a job, however many lie between. */
export const PAST_THE_SCANNER = { through: '/pages/barcode/barcode' } as const

export const ASK_FOR_ACTIVATION = '若您的首页没有激活入口，请联系系统管理员，为您开启激活权限'

/** What the scanner and the typed code have in common. */
export function useEntering() {
  const page = usePage('/pages/barcode/barcode', '/pages/barcode/code')
  const isCount = page.query.type === '2'
  const unfinished = isCount ? inventoryData : tallyData
  // The back key works while a door is verified, and who has gone back wants no job.
  let hasLeft = false
  const isShown = useIsShown()
  onUnmounted(() => (hasLeft = true))

  function openWork(job: Job) {
    if (hasLeft) return undefined
    if (isCount) return openPage('/pages/checkInventory/checkInventory', {}, job)
    if (job.inventoryPhoto) return openPage('/pages/uploadInfoAgo/uploadInfo', {}, job)
    return openPage('/pages/tallyList/tallyList', {}, { job })
  }

  async function offerActivation() {
    const content = `货柜未激活，请至首页-运营中心激活货柜, ${ASK_FOR_ACTIVATION}`
    await $showModal({ title: '开门失败', content, confirmVal: '去激活' })
    await page.close()
  }

  /** Where a door is verified anew, work that was left there may still be wanted. */
  async function askToGoOn(job: Job, { stage, time, entered }: Unfinished) {
    const door = job.machineCode + doorSuffix(job)
    const work = `${formatTimestamp(time, 'M月D日HH:mm')}填写的${isCount ? '盘点' : '配货'}数据`
    if (mayHaveArrived(stage))
      return $showModal({ content: `${door}在${work}可能已提交，请先核对库存，以免重复提交！`, delCancel: true })
    if (entered === undefined) return
    const question = { content: `${door}有${work}尚未提交，是否继续？`, confirmVal: '继续', cancelVal: '重新开始' }
    const goesOn = await $showModal(question).then(
      () => true,
      () => false,
    )
    if (goesOn) return
    if (!isShown.value) throw new HandledError('another page has come over the question')
    await $showModal({ content: '重新开始将清除已填写的数据，确定要操作吗？' })
    unfinished.update(job, { entered: undefined })
  }

  /** Opens or resumes the door's job. A typed code has no `scan`; that goes into the log. */
  async function enter(entry: Entry, { machineType, isStock }: Pick<Job, 'machineType' | 'isStock'>, scan?: object) {
    const owner = workOwner()
    const tallyingType = isCount ? 'INVENTORY' : isStock === '2' ? 'ALL' : 'DISTRIBUTION'
    const verifyData = { tallyingType, ...(scan ? { shoppingCode: entry.shoppingCode } : entry) } as const
    uploadAlisLog('info', {
      message: scan ? 'verifyByShoppingCode-barcode' : 'verifyByShoppingCode-code',
      data: { verifyData, type: page.query.type, ...scan },
    })
    const known = unfinished.resumable(owner, entry)
    // If no reply comes, the next scan may be told of a job that this one has opened.
    const restore = supersede(owner, entry, { isSticker: !!scan })
    const answers = onRefusal({
      [api.NOT_ACTIVATED]: offerActivation,
      [api.DOOR_OCCUPIED]({ msg }) {
        if (known) return openWork(known.job)
        unfinished.reopen(owner, entry)
        return toast(msg)
      },
    })
    const found = await api
      .verifyByShoppingCode(verifyData, [api.NOT_ACTIVATED, api.DOOR_OCCUPIED])
      .then(dataOf)
      .catch((error) => {
        if (error instanceof RequestError && error.code === undefined)
          toast(`没有收到结果，请${scan ? '重新扫码' : '重试'}`)
        else if (error instanceof RequestError || error instanceof Refusal) restore()
        return answers(error)
      })
    restore()
    const notice = pickingListNotice(found, ',')
    const job = { ...found, machineType, isStock: isStock === '2' ? '2' : '1', entry, owner }
    // Only where nothing stands in the way has a job been opened.
    if (!notice) supersede(owner, { shoppingCode: found.machineCode, doorNum: found.doorNum })
    const left = notice ? undefined : unfinished.begin(job)
    if (hasLeft) return
    if (notice) return $showModal(notice)
    if (left) await askToGoOn(job, left)
    await openWork(job)
  }

  async function activate(code: string) {
    const failed = (content: string) => () => $showModal({ title: '激活失败', content, delCancel: true })
    const answers = onRefusal({
      [api.WRONG_KIND_OF_CODE]: failed('扫码类型不符合要求'),
      [api.NOT_ACTIVATABLE]: failed('货柜不符合激活条件，请联系商务处理！'),
    })
    try {
      dataOf(await api.activityMachine(code).catch(answers))
    } catch (error) {
      if (error instanceof RequestError && error.code === api.ACTIVATION_REFUSED)
        await page.finish('', PAST_THE_SCANNER)
      throw error
    } finally {
      // Its card there would go on refusing to open, also where an earlier reply was lost.
      outdateTab('/pages/container/container')
    }
    toastSuccess('激活成功！')
  }

  return { enter, activate }
}
