import dayjs from 'dayjs'
import { toast } from '@/utils/feedback'
import { deepCopy } from '@/utils/lists'
import { stored } from '@/utils/storageUtil'
import { type Entry, isSameDoor, isSameJob, type Job } from './job'

/** How far the back end has come with a job, as far as the phone knows. */
type Stage =
  /** It keeps the door for it. */
  | 'open'
  /** It has been sent the work, and hasn't answered yet. */
  | 'sent'
  /** It knows the job no more, so the work needs a new one. */
  | 'over'

export interface Unfinished {
  job: Job
  stage: Stage
  /** When the phone last heard of it. */
  time: number
  /** What its page wants back; nothing until something has been entered. */
  entered?: unknown
}

const DAYS_KEPT = 7

const isWorthKeeping = ({ stage, entered, time }: Unfinished) =>
  (stage === 'sent' || entered !== undefined) && dayjs().diff(time, 'day') < DAYS_KEPT

/** The jobs of a kind that were begun on this phone and haven't ended: one for each user and door. */
function unfinishedWork(key: string) {
  const [getAll, setAll] = stored<Unfinished[]>(key, [], Array.isArray)
  const find = (job: Job) => getAll().find((each) => isSameDoor(each.job, job))
  const others = (job: Job) => getAll().filter((each) => !isSameDoor(each.job, job))

  function save(work: Unfinished) {
    if (!setAll([work, ...others(work.job).filter(isWorthKeeping)]))
      toast('保存失败，关闭应用会丢失已填写的数据，请尽快提交')
  }

  return {
    /** Gives what was left at this door. The new job goes on with it, unless it may have been submitted. */
    begin(job: Job) {
      const left = find(job)
      save({ job, stage: 'open', time: Date.now(), entered: left?.stage === 'sent' ? undefined : left?.entered })
      return left
    },

    /** The job that this user has under way at this door. */
    resumable(owner: string, entry: Entry) {
      const found = getAll().find(({ job, stage }) => stage !== 'over' && isSameJob(job, owner, entry))
      return found && deepCopy(found.job)
    },

    stageOf: (job: Job) => find(job)?.stage,
    enteredAt: <Entered>(job: Job) => find(job)?.entered as Entered | undefined,

    /** Once the job has ended, nothing is saved. */
    update(job: Job, change: Partial<Pick<Unfinished, 'stage' | 'entered'>> = {}) {
      const work = find(job)
      if (work) save({ ...work, ...change, job, time: Date.now() })
    },

    end: (job: Job) => void setAll(others(job)),
  }
}

export type UnfinishedWork = ReturnType<typeof unfinishedWork>

export const tallyData = unfinishedWork('tallyData')
export const inventoryData = unfinishedWork('inventoryData')
