import type { TallyRecordGoods, WorkKind } from '@/api/stock/tallyRecord'
import { countOf, gainTag } from '@/areas/stock/tallyKinds'
import { isNumEmpty, toNumber } from '@/utils/format'

/** What a job did to one goods: its lines of text, and a tag for what a count gained or lost. */
export function outcomeOf(goods: TallyRecordGoods, kind: WorkKind, usesPickingLists: boolean) {
  const [before, after, moved] = [goods.machineStock, goods.lastFullStock, goods.finalReplenish].map(isNumEmpty)
  const stocks = (step: string) => `${step}前库存: ${before} ｜ ${step}后库存: ${after}`
  const planned = ` ｜ 核对/建议数量: ${toNumber(goods.confirmReplenish)}/${toNumber(goods.suggestReplenish)}`
  const distributed = (isPlanned: boolean) => `配货数量: ${moved}${isPlanned ? planned : ''}`

  if (kind === 'INVENTORY')
    return { tag: gainTag(goods.finalReplenish, 0), lines: [stocks('盘'), `盘点差异: ${moved}`] }
  if (kind === 'DISTRIBUTION') return { lines: [stocks('配'), distributed(toNumber(goods.confirmReplenish) !== 0)] }
  const { tag, text, difference } = countOf(goods)
  return { tag, lines: [text, `盘点差异: ${difference} ｜ 配后库存: ${after}`, distributed(usesPickingLists)] }
}
