import { onUnmounted, ref } from 'vue'
import * as api from '@/api/door/replenishment'
import { isSignedIn } from '@/store/user'
import { uploadAlisLog } from '@/utils/api/aliYunLog'
import { HandledError, onRefusal, Refusal } from '@/utils/errors'
import { confirmWrite, dataOf } from '@/utils/feedback'
import { useLoaded } from '@/utils/loaded'

/** A stock-taking from afar. It is opened with the page and, unless it was submitted, discarded with it. */
export function useStockTaking(machineCode: string, doorNum: string) {
  /** While it is open at the back end. */
  let job: api.ShoppingCodeVerifyResult | undefined
  let hasLeft = false
  /** Somebody is counting at the cabinet itself. */
  const isBlocked = ref(false)
  const merchantId = ref<number>()

  async function open() {
    const params = { tallyingType: 'INVENTORY', shoppingCode: machineCode, inventoryType: 'LONG_INVENTORY' } as const
    uploadAlisLog('info', { message: 'verifyByShoppingCode-editInventory', data: { params } })
    const blocked = onRefusal({ [api.SCAN_INVENTORY_RUNNING]: () => (isBlocked.value = true) })
    return dataOf(await api.verifyByShoppingCode(params, [api.SCAN_INVENTORY_RUNNING]).catch(blocked))
  }

  async function discard() {
    if (job && isSignedIn()) dataOf(await api.cleanInventory(job.inventoryId))
  }

  async function readGoods() {
    job ??= await open()
    if (hasLeft) {
      await discard()
      throw new HandledError('the page was left before its stock-taking had been opened')
    }
    merchantId.value = job.merchantId
    return api.getInventoryData(job.inventoryId, { machineCode, doorNum })
  }

  const inventory = useLoaded(() => {
    const isNew = !job
    return readGoods().catch((error: unknown) => {
      if (isNew || !(error instanceof Refusal)) throw error
      // A submission has arrived without a reply, and ended the stock-taking. Another one shows what it has changed.
      job = undefined
      return readGoods()
    })
  })

  onUnmounted(() => {
    hasLeft = true
    void discard()
  })

  async function submit(taken: api.Inventory, onLineSku: api.InventoryCount['onLineSku']) {
    const { machineId, inventoryId, inventoryTaskId } = taken
    await confirmWrite({ content: '确认提交修改？', success: '盘点完成！' }, () =>
      api.submitInventoryData({ doorNum, machineId, onLineSku, inventoryId, inventoryTaskId, ...api.WITHOUT_PHOTO }),
    )
    job = undefined
  }

  return { inventory, isBlocked, merchantId, submit }
}
