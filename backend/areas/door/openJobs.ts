import type { TallyingType } from '../../../src/api/door/replenishment'
import { type Caller, Refusal } from '../../http'
import type { Cabinet, Door } from '../../records/cabinets'
import { perWorld } from '../../world'

/** How long a job keeps other people from its door. */
const HOLD = 30 * 60_000

/** A job between its verification and its submission. */
export interface OpenJob {
  cabinet: Cabinet
  /** None for a correction from afar, which names its door only later and occupies none. */
  door?: Door
  tallyingType: TallyingType
  userId: number
  startTime: number
  /** The one it began with, and one more for each opening of the door. They serve as `replenishmentId` and `inventoryId`. */
  ids: number[]
  /** Its owner has been told that it is unfinished, and hasn't gone on with it since. */
  isGivenUp: boolean
  /** Those that the recognition has accepted, by the step that they were taken for. */
  photos: Partial<Record<'INVENTORY' | 'DISTRIBUTION', string>>
}

const recordsOf = perWorld('openJobs', () => ({ jobs: new Set<OpenJob>(), lastId: 880_000 }))

const jobsAt = ({ world }: Caller, cabinet: Cabinet) =>
  [...recordsOf(world).jobs].filter((job) => job.cabinet === cabinet)

const isHeld = (job: OpenJob) => Date.now() - job.startTime < HOLD

export function giveNewId({ world }: Caller, job: OpenJob) {
  const id = ++recordsOf(world).lastId
  job.ids.push(id)
  return id
}

export const closeJob = ({ world }: Caller, job: OpenJob) => void recordsOf(world).jobs.delete(job)

/** Its owner hears of an unfinished job once, so that their phone can resume it; asking again starts over. */
function takeDoor(who: Caller, cabinet: Cabinet, door: Door) {
  const job = jobsAt(who, cabinet).find((each) => each.door === door)
  if (!job) return
  const isOwn = job.userId === who.account.userId
  if (!isOwn && isHeld(job)) throw new Refusal(1301, '其他人正在该柜门作业，请稍后再试')
  if (isOwn && !job.isGivenUp) {
    job.isGivenUp = true
    throw new Refusal(1301, '该柜门有未完成的作业，请再次扫码')
  }
  closeJob(who, job)
}

/** Gives the new job's id. */
export function openJob(who: Caller, tallyingType: TallyingType, cabinet: Cabinet, door?: Door) {
  if (door) takeDoor(who, cabinet, door)
  else if (jobsAt(who, cabinet).some((job) => job.door && job.tallyingType === 'INVENTORY' && isHeld(job)))
    throw new Refusal(132015, '有正在进行中的扫码盘点')
  const { userId } = who.account
  const job = { cabinet, door, tallyingType, userId, startTime: Date.now(), ids: [], isGivenUp: false, photos: {} }
  recordsOf(who.world).jobs.add(job)
  return giveNewId(who, job)
}

/** Whoever makes a call about their job goes on with it. */
function ownJob(who: Caller, isWanted: (job: OpenJob) => boolean) {
  const job = [...recordsOf(who.world).jobs].find((each) => each.userId === who.account.userId && isWanted(each))
  if (!job) throw new Refusal(41022, '本次作业已结束，请重新扫码')
  job.isGivenUp = false
  return job
}

export const jobById = (who: Caller, id: unknown) => ownJob(who, (job) => job.ids.includes(Number(id)))

export const jobAtDoor = (who: Caller, door: Door) => ownJob(who, (job) => job.door === door)

export const refillAtDoor = (who: Caller, door: Door) =>
  ownJob(who, (job) => job.door === door && job.tallyingType !== 'INVENTORY')
