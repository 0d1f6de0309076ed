/*
 * Puts goods on sale or takes them off at a list of doors, strictly one after the other, and
 * reports how each tried door fared. `atDoors` drives both: it runs the change, turns known errors
 * into failures and stops at the first one. Putting on sale passes several gates before the
 * submission: conflicts with goods at the door, the typed terms and the room left, then the
 * strategy check. Taking off submits directly. Doors that were done before a failure are not
 * rolled back.
 */
import type { OnLineSku } from '@/api/goods/goods'
import {
  BY_NAME,
  getMaxCapacity,
  getOnlineGoods,
  type OfferedSku,
  type ShelfDoor,
  submitGoods,
} from '@/api/shelves/doorGoods'
import { checkStrategyNew, type DoorCheck } from '@/api/strategies/strategy'
import { complaintAbout, putAwayEntry, type Typed, unshelveEntry } from '@/components/qmv-goods-terms/entries'
import type { Conflicts } from '@/components/repel-goods-modal/check'
import { type DoorObjection, objectionInRecord } from '@/components/strategy-modal/objections'
import { getDoorNum } from '@/utils/cabinetCode'
import { RequestError, UnknownOutcome } from '@/utils/errors'
import { dataOrNone } from '@/utils/feedback'
import { toNumber } from '@/utils/format'
import type { ApiResponse } from '@/utils/records'

// A change of one door's goods, or the same change at two doors, one after the other.

export type Failure =
  | { failType: 'tips'; errorMessage: string }
  | { failType: 'strategy'; objection: DoorObjection; requestParams: DoorCheck }
  | { failType: 'exclusive'; conflicts: Conflicts }
  /** Its reply was lost. */
  | { failType: 'unknown' }

export interface DoorResult {
  doorNum: string
  failure?: Failure
}

/**
 * Swaps the two usual doors; any door other than `DEFAULT_DOOR` leads to `DEFAULT_DOOR`.
 */
export const otherDoorOf = (door: ShelfDoor): ShelfDoor => ({
  ...door,
  doorNum: door.doorNum === 'DEFAULT_DOOR' ? 'RIGHT_DOOR' : 'DEFAULT_DOOR',
})

/** "双门" alone doesn't say which doors are meant where the cabinet has more than two. */
export const nameDoors = (name: string, doors: ShelfDoor[], doorCount: number) =>
  doorCount > 2 ? `${name}(${doors.map(({ doorNum }) => getDoorNum(doorNum)).join('、')})` : name

const tips = (errorMessage: string): Failure => ({ failType: 'tips', errorMessage })

/**
 * An empty message also falls back to `text`, so a failure always has something to show if `text`
 * isn't empty.
 */
const failureIn = (reply: ApiResponse<unknown>, text: string) =>
  reply.code === 200 ? undefined : tips(reply.message || text)

/** One result for each door that was tried. A failure leaves the doors after it untouched. */
async function atDoors(doors: ShelfDoor[], change: (door: ShelfDoor) => Promise<Failure | undefined>) {
  const results: DoorResult[] = []
  for (const door of doors) {
    // Errors of a request become a failure of this door. Anything else is thrown on and rejects
    // the whole run, including the results gathered so far.
    const failure = await change(door).catch((error): Failure => {
      if (error instanceof UnknownOutcome) return { failType: 'unknown' }
      if (error instanceof RequestError) return tips(error.msg)
      throw error
    })
    // Recorded before the loop ends, so the failure is the last result and the untried doors have
    // none.
    results.push({ doorNum: door.doorNum, failure })
    if (failure) break
  }
  return results
}

export const unshelve = (doors: ShelfDoor[], goods: OnLineSku[]) =>
  atDoors(doors, async (door) =>
    failureIn(await submitGoods({ ...door, onSkuInfoBoList: goods.map(unshelveEntry) }, true), '下架失败'),
  )

export const putAway = (
  doors: ShelfDoor[],
  cart: { goods: OfferedSku; typed: Typed }[],
  findConflicts: (door: ShelfDoor) => Promise<Conflicts | undefined>,
) =>
  atDoors(doors, async (door) => {
    // Read for every try: an earlier one may have changed them, or failed to load them.
    const { machineId, doorNum } = door
    const [most, sold] = await Promise.all([getMaxCapacity(door), getOnlineGoods({ machineId, doorNum, ...BY_NAME })])
    const onSale = dataOrNone(sold) ?? []
    // With a maximum of 10 and 8 goods on sale the room is 2. The entries for the cart are held
    // against this number below.
    const room = toNumber(dataOrNone(most)) - onSale.length
    const conflicts = await findConflicts(door)
    if (conflicts) return { failType: 'exclusive', conflicts }

    // `onSale` goes along because an entry for goods that the door already sells is an update.
    const change = { ...door, onSkuInfoBoList: cart.map(({ goods, typed }) => putAwayEntry(goods, typed, onSale)) }
    const complaint = complaintAbout(change.onSkuInfoBoList, room)
    if (complaint) return tips(complaint)

    // Check and submission share the same `change`, so what was checked is what is sent. The
    // parameters also go into a strategy failure, next to the objection.
    const requestParams: DoorCheck = { changeType: 'ON_LINE_SKU', ...change }
    const check = await checkStrategyNew(requestParams, true)
    // The code is not 200 here, so `failureIn` surely gives a failure and the run can't go on to
    // the submission.
    if (check.code !== 200) return failureIn(check, '上架失败')
    const objection = objectionInRecord(check.data)
    if (objection) return { failType: 'strategy', objection, requestParams }
    return failureIn(await submitGoods(change, true), '上架失败')
  })

/**
 * A run that was cut short ends with a failure, so this is true only if no door was skipped. It is
 * also true for an empty list.
 */
export const allSucceeded = (results: DoorResult[]) => results.every(({ failure }) => !failure)
