import type { PickingListState, ShoppingCodeVerifyResult } from '@/api/door/replenishment'
import { type CabinetCode, doorKey } from '@/utils/cabinetCode'

/** A door as it was scanned or typed. */
export interface Entry {
  shoppingCode: string
  doorNum: string
}

/** The work at one door, as every page of it is handed. An opening of the door gives it a new id. */
export type Job = ShoppingCodeVerifyResult & {
  machineType: CabinetCode['kind']
  /** "1" for a distribution, "2" for a tally. */
  isStock: string
  entry: Entry
  /** The back end, the organization and the user whose work it is. */
  owner: string
}

/** A sticker names its door but not its cabinet's code, so the code that opened the job counts too. */
export function isSameJob(job: Job, owner: string, { shoppingCode, doorNum }: Entry) {
  const names = [job.entry, { shoppingCode: job.machineCode, doorNum: job.doorNum }]
  return job.owner === owner && names.some((name) => name.shoppingCode === shoppingCode && name.doorNum === doorNum)
}

/** As `isSameJob`, for a sticker that the phone may not have seen: it can be that of any door whose code was typed. */
export const mayBeSameJob = (job: Job, owner: string, sticker: Entry) =>
  isSameJob(job, owner, sticker) || (job.owner === owner && job.entry.shoppingCode === job.machineCode)

export const isSameDoor = (a: Job, b: Job) => a.owner === b.owner && doorKey(a) === doorKey(b)

/** Tells of the picking list's goods that have gone off shelf, if any have. */
export function offShelfNotice(state: PickingListState, separator: string, advice = '请先上架后再进行扫码配货！') {
  const names = (state.replenishmentSkuErrorList ?? []).map(({ skuName }) => skuName).join(separator)
  if (!state.replenishmentSkuErrorList?.length) return undefined
  const content = `${state.machineName ?? ''}货柜 “${names}”已被下架，${advice}`
  return { title: '未上架商品提醒', content, delCancel: true }
}

/** Tells why the door's picking list can't be carried out, if it can't. */
export function pickingListNotice(state: PickingListState, separator: string) {
  if (!state.saveLock || state.saveLock === 'lock') return offShelfNotice(state, separator)
  const content = `${state.machineName ?? ''}货柜具备“未锁定”的备货单，请先锁定备货单或撤销备货单之后，再来扫码配货！`
  return { title: '未锁定备货单提醒', content, delCancel: true }
}
