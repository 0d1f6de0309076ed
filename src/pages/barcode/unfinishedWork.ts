import type { Inventory } from '@/api/replenishment'
import { toast } from '@/utils/feedback'
import { deepCopy } from '@/utils/lists'
import { stored } from '@/utils/storageUtil'
import type { CountedSku } from '../checkInventory/counts'
import { allLines, type Lists, type Mode } from '../tallyList/lines'
import { type Entry, isSameJob, type Job } from './job'

/** What has been entered since the work was last saved whole, by the line's place in it. */
interface Edits {
  revision: number
  lines: Record<number, object>
}

/**
 * The one job of a kind that is under way on this phone. A number that is entered is saved apart from the lists,
 * so that a tap at a door of hundreds of goods doesn't write them all.
 */
function unfinishedWork<Work extends object>(key: string, linesOf: (work: Work) => object[]) {
  type Saved = { configInfo: Job; revision: number; work?: Work }
  const [getSaved, setSaved, removeSaved] = stored<Saved>(key, undefined, (found) => !!found.configInfo?.entry)
  const [getEdits, setEdits, removeEdits] = stored<Edits>(`${key}Edits`, undefined, (found) => !!found.lines)
  let isOnPhone = true

  function note(isSaved: boolean) {
    isOnPhone = isSaved
    if (!isSaved) toast('保存失败，关闭应用会丢失已填写的数据，请尽快提交')
  }

  // Edits of an earlier revision are in the lists already, where their lines may have moved.
  function edits(saved: Saved) {
    const found = getEdits()
    return found?.revision === saved.revision ? found.lines : {}
  }

  function end() {
    removeSaved()
    removeEdits()
  }

  /** Once the job has ended, nothing is saved. */
  function save(work: Work) {
    const saved = getSaved()
    if (saved) note(setSaved({ ...saved, work, revision: saved.revision + 1 }))
  }

  return {
    end,
    save,

    begin(configInfo: Job) {
      end()
      note(setSaved({ configInfo, revision: 0 }))
    },

    /** The job that this user has begun to work on at this door. */
    resumable(owner: string, entry: Entry) {
      const saved = getSaved()
      return saved?.work && isSameJob(saved.configInfo, owner, entry) ? deepCopy(saved.configInfo) : undefined
    },

    load() {
      const saved = getSaved()
      if (!saved?.work) return undefined
      const [work, entered] = [deepCopy(saved.work), edits(saved)]
      for (const [place, line] of linesOf(work).entries()) Object.assign(line, entered[place])
      return work
    },

    /** Changes a line of the work that was last saved, and saves that. */
    edit<Line extends object>(work: Work, line: Line, change: Partial<Line>) {
      Object.assign(line, change)
      const saved = getSaved()
      if (!saved || !isOnPhone) return save(work)
      const [entered, place] = [edits(saved), linesOf(work).indexOf(line)]
      note(setEdits({ revision: saved.revision, lines: { ...entered, [place]: { ...entered[place], ...change } } }))
    },

    /** Changes the job itself, and saves that. */
    editJob(job: Job, change: Partial<Job>) {
      Object.assign(job, change)
      const saved = getSaved()
      if (saved) note(setSaved({ ...saved, configInfo: job }))
    },
  }
}

export interface TallyWork {
  skuList: Lists
  /** As first loaded, against which the submission is measured. */
  originalList: Lists
  mode: Mode
}

export type InventoryWork = Omit<Inventory, 'onLineSkuList'> & { onLineSkuList: CountedSku[] }

export const tallyData = unfinishedWork<TallyWork>('tallyData', (work) => allLines(work.skuList))
export const inventoryData = unfinishedWork<InventoryWork>('inventoryData', (work) => work.onLineSkuList)
