import type { TallyRecord, WorkKind } from '@/api/stock/tallyRecord'
import { toNumber } from '@/utils/format'
import type { Maybe, Numeric } from '@/utils/records'
import { countTag } from '@/utils/stockCount'

export const KIND_WORDS: Record<WorkKind, string> = { INVENTORY: '盘点', DISTRIBUTION: '配货', TALLY: '理货' }

/** The list's two tabs: doors are counted and refilled in separate jobs, or both at once. */
export const kindsOf = (isSeparate: boolean): [WorkKind, WorkKind] =>
  isSeparate ? ['INVENTORY', 'DISTRIBUTION'] : ['TALLY', 'INVENTORY']

export function kindOf({ sourceTypeEnum }: TallyRecord, isSeparate: boolean): WorkKind {
  if (isSeparate) return sourceTypeEnum === 'DISTRIBUTION' ? 'DISTRIBUTION' : 'INVENTORY'
  return sourceTypeEnum === 'INVENTORY' ? 'INVENTORY' : 'TALLY'
}

/** What a count gained or lost, as the props of a `qmv-tag`; nothing without both figures. */
export function gainTag(counted: Maybe<Numeric>, before: Maybe<Numeric>) {
  const tag = Number.isNaN(toNumber(before, Number.NaN)) ? undefined : countTag(counted, before)
  return tag && { ...tag, text: `盘${tag.text}` }
}

/** A tally's count, in which a missing figure is 0. */
export function countOf(job: Pick<TallyRecord, 'inventoryStock' | 'tallyingInventoryStock'>) {
  const [before, counted] = [toNumber(job.inventoryStock), toNumber(job.tallyingInventoryStock)]
  const text = `盘前库存: ${before} ｜ 盘后库存: ${counted}`
  return { text, tag: gainTag(counted, before), difference: Math.abs(counted - before) }
}

export const operatorOf = ({ operatorName, updateBy }: TallyRecord) => `${operatorName || '--'}(${updateBy || '--'})`

/** Only secure addresses are shown, and those of the app's own origin, where the local back end serves them. */
export const picturesOf = ({ picture }: Pick<TallyRecord, 'picture'>, ownOrigin: string) =>
  (picture ?? '').split('&$').filter((part) => part.includes('https:') || part.startsWith(`${ownOrigin}/`))
