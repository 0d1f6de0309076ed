import dayjs from 'dayjs'
import { toast } from '@/utils/feedback'
import { deepCopy } from '@/utils/lists'
import { stored } from '@/utils/storageUtil'
import { type Entry, isSameDoor, isSameJob, type Job, mayBeSameJob } from './job'

/** How far the back end has come with a job, as far as the phone knows. */
type Stage =
  /** It keeps the door for it. */
  | 'open'
  /** It has been sent the work, and hasn't answered yet. */
  | 'sent'
  /** It has been sent the work, and can't tell any more whether that has arrived: there may be another job by now. */
  | 'doubted'
  /** It has got the work as it was before a correction, and so takes no more for this job. */
  | 'outdated'
  /** It may have put another job in the place of this one. */
  | 'replaced'
  /** It knows the job no more, so the work needs a new one. */
  | 'over'

export interface Unfinished {
  job: Job
  stage: Stage
  /** When the back end began to keep the door for it. */
  begun: number
  /** When the job began, or something was last entered. */
  time: number
  /** What its page wants back; nothing until something has been entered. */
  entered?: unknown
  /** Something has been entered since the work was `sent`. Whether that has been sent as well. */
  correction?: 'unsent' | 'sent'
}

const DAYS_KEPT = 7

/** For so long the back end keeps a door for its job. Then somebody else's job there may end it. */
const TIME_HELD = 30 * 60_000

export const mayHaveArrived = (stage?: Stage) => stage === 'sent' || stage === 'doubted' || stage === 'outdated'

const isUnderWay = ({ stage }: Unfinished) => stage === 'open' || stage === 'sent'

const isWorthKeeping = ({ stage, entered, time }: Unfinished) =>
  (mayHaveArrived(stage) || entered !== undefined) && dayjs().diff(time, 'day') < DAYS_KEPT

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
    /**
     * Gives what was left at this door. The new job goes on with it, unless it may have been submitted. Then the doubt
     * stays until the job's page has opened, so that the user hears of it even if the app is closed now.
     */
    begin(job: Job) {
      const left = find(job)
      const begun = Date.now()
      if (left && mayHaveArrived(left.stage)) save({ job, stage: 'doubted', begun, time: left.time })
      else save({ job, stage: 'open', begun, time: begun, entered: left?.entered })
      return left
    },

    /** What this user has under way at this door. */
    resumable(owner: string, entry: Entry) {
      return deepCopy(getAll().find((work) => isUnderWay(work) && isSameJob(work.job, owner, entry)))
    },

    /** The back end still keeps the door for a job: where it goes on doing so, that is this one after all. */
    reopen(owner: string, entry: Entry) {
      const work = getAll().find(({ stage, job }) => stage === 'replaced' && isSameJob(job, owner, entry))
      if (work) save({ ...work, stage: 'open' })
    },

    stageOf: (job: Job) => find(job)?.stage,
    enteredAt: <Entered>(job: Job) => find(job)?.entered as Entered | undefined,

    /** Once the job has ended, nothing is saved. */
    update(job: Job, change: Partial<Pick<Unfinished, 'stage' | 'entered'>> = {}) {
      const work = find(job)
      if (!work) return
      const changed: Unfinished = { ...work, ...change, job }
      if ('entered' in change) Object.assign(changed, { time: Date.now(), correction: 'unsent' })
      if (changed.stage === 'open') changed.correction = undefined
      save(changed)
    },

    /** What was entered, beside the stock of now. That corrects nothing. */
    keep(job: Job, entered: unknown) {
      const work = find(job)
      if (work) save({ ...work, entered })
    },

    /** The work is being sent, as it was last entered. Gives what takes this back, should it be refused. */
    noteSent(job: Job) {
      const work = find(job)
      if (!work) return () => {}
      save({ ...work, stage: 'sent', correction: work.correction && 'sent' })
      return () => save(work)
    },

    /**
     * The stage of work whose job the back end withholds, because it `hasEnded` or for another reason. It has `arrived`
     * only if nothing but its submission can have ended the job, and no other version of it was sent.
     */
    stageOnceWithheld(job: Job, hasEnded: boolean) {
      const { stage = 'over', begun = 0, correction } = find(job) ?? {}
      if (stage === 'open') return 'over'
      if (stage !== 'sent') return stage
      if (!hasEnded || Date.now() - begun >= TIME_HELD || correction === 'sent') return 'doubted'
      return correction ? 'outdated' : 'arrived'
    },

    /** Another job ends these, if they are under way. Gives what takes this back, but for a door that has a new one. */
    supersede(isMeant: (job: Job) => boolean) {
      const ended = getAll().filter((work) => isUnderWay(work) && isMeant(work.job))
      const put = (changed: Unfinished[]) =>
        setAll(
          getAll().map(
            (work) => changed.find((each) => isSameDoor(each.job, work.job) && each.begun === work.begun) ?? work,
          ),
        )
      put(ended.map((work) => ({ ...work, stage: work.stage === 'sent' ? 'doubted' : 'replaced' })))
      return () => void put(ended)
    },

    end: (job: Job) => void setAll(others(job)),
  }
}

export type UnfinishedWork = ReturnType<typeof unfinishedWork>

export const tallyData = unfinishedWork('tallyData')
export const inventoryData = unfinishedWork('inventoryData')

/**
 * Another job at this door, of whatever kind, ends the one that is under way: what the back end says of the door then
 * proves nothing of that. Gives what takes this back, should there be no other job.
 */
export function supersede(owner: string, entry: Entry, { isSticker = false } = {}) {
  const isMeant = isSticker ? mayBeSameJob : isSameJob
  const restorations = [tallyData, inventoryData].map((kind) => kind.supersede((job) => isMeant(job, owner, entry)))
  return () => {
    for (const restore of restorations) restore()
  }
}
