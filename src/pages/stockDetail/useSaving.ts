/*
 * Takes a picking list from the wish to save it to the server, with a detour where goods are off
 * sale. `save` either submits after a confirmation or fills `offSale` and stops; `answerOffSale`
 * goes on from there by removing or marking the goods, or by leaving for another page.
 */
import { nextTick, shallowRef } from 'vue'
import type { Sku } from '@/api/goods/goods'
import {
  type PickingListChange,
  type PickingListDetail,
  type SaveOrLock,
  submitStock,
  verifyReplenishmentDetail,
} from '@/api/stock/pickingList'
import { revealInvalidField } from '@/platform/sight'
import { onOutdated, usePage } from '@/stack'
import { doWithout } from '@/utils/errors'
import { confirmWrite, dataOf, toast } from '@/utils/feedback'
import { allLines, type ListState, saveQuestion } from './lines'
import type { Lines } from './useLines'

export type Target = Record<'machineId' | 'doorNum' | 'replenishmentId', string>

export interface OffSale {
  goods: Sku[]
  /** The save that they hold up; none when they were found on opening. */
  action?: SaveOrLock
  hasUnchecked?: boolean
}

export type OffSaleAnswer = 'remove' | 'manualRemoval' | 'shelve'

/** Generates, saves or locks a list. A generated one is first searched for goods that the door no longer sells. */
export function useSaving(detail: PickingListDetail, target: Target, state: ListState, lines: Lines) {
  const page = usePage('/pages/stockDetail/stockDetail')
  const machineCode = detail.machineCode ?? page.query.machineCode ?? ''
  const offSale = shallowRef<OffSale>()
  onOutdated(() => (offSale.value = undefined))

  async function offSaleGoods(skus?: PickingListChange[]) {
    const reply = await verifyReplenishmentDetail({ machineCode, doorNum: target.doorNum, skus })
    return dataOf(reply)?.replenishmentSkuErrorList ?? []
  }
  // Not awaited, so the lines can be used meanwhile. Without any goods `goods[0]` is undefined and
  // so is `offSale`, where an empty array would count as a find.
  if (state === 'unlocked') void offSaleGoods().then((goods) => (offSale.value = goods[0] && { goods }))

  const idsOf = (goods: Sku[]) => goods.map(({ skuId }) => skuId)
  const submit = (saveOrLock: SaveOrLock) => submitStock({ ...target, saveOrLock, skus: lines.entries() })

  // Deletions don't count: when all goods were removed or set to 0, there is nothing to save.
  function hasGoods() {
    const isFilled = lines.entries().some(({ operateSkuType }) => operateSkuType !== 'DEL_SKU')
    if (!isFilled) toast('请选择商品！')
    return isFilled
  }

  async function save(action: SaveOrLock) {
    if (!hasGoods()) return
    const goods = state === 'suggested' ? [] : await offSaleGoods(lines.entries())
    if (goods.length > 0) {
      // The action is kept with the goods, so that removing them can carry on with the same save.
      offSale.value = { goods, action, hasUnchecked: allLines(lines.lists.value).some((line) => !line.switchState) }
      return
    }
    await confirmWrite({ ...saveQuestion(detail, state, action), success: '' }, () => submit(action))
    await page.finish('确认生成！')
  }

  async function answerOffSale(answer: OffSaleAnswer) {
    const { goods = [], action } = offSale.value ?? {}
    if (answer === 'shelve') {
      const query = { id: target.machineId, machineCode, doorNum: detail.doors, selectDoorNum: target.doorNum }
      return page.replace('/pages/containerDetail/containerDetail', query)
    }
    if (answer === 'remove') lines.remove(idsOf(goods))
    else {
      // Where they can't be asked for again, the goods just named are marked: the way out must not depend on the line.
      const stillOffSale = await offSaleGoods(lines.entries()).catch(doWithout)
      // An empty answer is an answer and marks nothing; `??` falls back to the goods named before
      // just where there is none.
      lines.markOffSale(idsOf(stillOffSale ?? goods))
    }
    // The submitted entries are those after the removal. If no goods are left, or the goods were
    // found on opening and hold up no save, the page stays open.
    if (answer === 'remove' && action && hasGoods()) {
      dataOf(await submit(action))
      return page.finish('确认生成！')
    }
    offSale.value = undefined
    // The lines must be redrawn without the removed goods, or with the new marks, before an
    // invalid field is looked for.
    await nextTick()
    revealInvalidField()
  }

  return { save, offSale, answerOffSale }
}
