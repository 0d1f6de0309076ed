/*
 * Runs the store of unfinished work against a phone whose storage is a map in memory. Each start
 * of the app loads the module afresh over the same texts, so a test can begin a job, enter or send
 * something, restart and see what was really saved. The jobs share one user and door by default,
 * and the tests vary the owner, the code, the clock or the room for saving. The stage that comes
 * out tells whether work may be resumed, sent again or only warned of.
 */
import dayjs from 'dayjs'
import { beforeEach, expect, test, vi } from 'vitest'
import type { Job } from './job'

/**
 * Hoisted, because the mock factories below are moved above the imports and would otherwise run
 * before this exists. It lies outside the reloaded modules, so its texts outlive a restart.
 */
const phone = vi.hoisted(() => ({ texts: new Map<string, string>(), room: Infinity, toast: vi.fn() }))
vi.mock('@/utils/feedback', () => ({ toast: phone.toast }))
vi.mock('@/platform/credentials', () => ({ credentials: {} }))
vi.mock('@/platform/keyValue', () => ({
  keyValue: {
    read: (key: string) => phone.texts.get(key) ?? null,
    // A text longer than `room` gives false and leaves the earlier one in place. `set` returns the
    // map, hence `!!` for true.
    write: (key: string, text: string) => text.length <= phone.room && !!phone.texts.set(key, text),
    remove: (key: string) => phone.texts.delete(key),
    onChangeInOtherTab: () => {},
  },
}))

/**
 * Without the reset the import would give the same module again, with whatever it holds in memory.
 * What is taken from one call belongs to one running app.
 */
async function startWithAll() {
  vi.resetModules()
  return import('./unfinishedWork')
}

const startApp = async () => (await startWithAll()).inventoryData

const entry = { shoppingCode: 'R77', doorNum: 'RIGHT_DOOR' }
const job = { machineId: 1, machineCode: 'QM1', doorNum: 'RIGHT_DOOR', inventoryId: 5, owner: 'lin', entry } as Job
const elsewhere = { ...job, machineId: 2, machineCode: 'QM2', entry: { ...entry, shoppingCode: 'R78' } }

beforeEach(() => {
  phone.texts.clear()
  phone.room = Infinity
  vi.useRealTimers()
})

test.each([
  ['by its sticker', 'lin', entry, true],
  ['by the typed code and its door', 'lin', { ...entry, shoppingCode: 'QM1' }, true],
  ['at the other door', 'lin', { shoppingCode: 'QM1', doorNum: 'DEFAULT_DOOR' }, false],
  ['at another cabinet', 'lin', { ...entry, shoppingCode: 'R79' }, false],
  ['by somebody else', 'zhao', entry, false],
])('resuming %s', async (_, owner, scanned, isResumed) => {
  ;(await startApp()).begin(job)
  expect((await startApp()).resumable(owner, scanned)).toEqual(isResumed ? expect.objectContaining({ job }) : undefined)
})

test('work outlives a job at another door, one of somebody else, and a week; the next job there goes on with it', async () => {
  const store = await startApp()
  store.begin(job)
  store.update(job, { entered: 'mine' })
  store.begin(elsewhere)
  store.begin({ ...job, owner: 'zhao' })
  store.end(elsewhere)

  const restarted = await startApp()
  const typed = { ...entry, shoppingCode: 'QM1' }
  // `begin` gives the record it has just replaced, so the job here still has inventory id 5, while
  // the saved one has 6 and the old entries.
  expect(restarted.begin({ ...job, inventoryId: 6, entry: typed })).toMatchObject({ job, entered: 'mine' })
  expect(restarted.enteredAt(job)).toBe('mine')
  expect(restarted.resumable('lin', typed)?.job.inventoryId).toBe(6)

  // Eight days exceed the seven that work is kept. Old work is dropped only when another job is
  // saved, which is why `elsewhere` begins first.
  vi.useFakeTimers({ now: dayjs().add(8, 'day').valueOf() })
  restarted.begin(elsewhere)
  expect(restarted.enteredAt(job)).toBeUndefined()
})

test('work that may have been submitted is never entered again, and told of until its page has opened', async () => {
  const store = await startApp()
  store.begin(job)
  store.update(job, { entered: 'mine', stage: 'sent' })
  // Gives the old stage, but saves the job as doubted and without its entries. The restarted app
  // finds that.
  expect(store.begin(job)?.stage).toBe('sent')

  const restarted = await startApp()
  expect(restarted.enteredAt(job)).toBeUndefined()
  expect(restarted.resumable('lin', entry)).toBeUndefined()
  expect(restarted.begin(job)?.stage).toBe('doubted')
  restarted.update(job, { stage: 'open' })
  expect(restarted.begin(job)?.stage).toBe('open')
})

const MINUTE = 60_000

type Store = Awaited<ReturnType<typeof startApp>>
const enter = (store: Store) => store.update(job, { entered: 'mine' })
const send = (store: Store) => void store.noteSent(job)
/**
 * Takes the sending back at once, so the record is again as it was before, its correction
 * included.
 */
const refuse = (store: Store) => store.noteSent(job)()
const list = (store: Store) => store.update(job, { stage: 'open' })

test.each([
  ['entered', [enter], true, 0, 'over'],
  ['refused', [enter, refuse], true, 0, 'over'],
  ['sent', [enter, send], true, 29, 'arrived'],
  ['sent twice', [enter, send, send], true, 29, 'arrived'],
  // Somebody else may have taken the door.
  ['sent', [enter, send], true, 31, 'doubted'],
  ['sent', [enter, send], false, 0, 'doubted'],
  ['corrected', [enter, send, enter], true, 29, 'outdated'],
  ['corrected', [enter, send, enter], true, 31, 'doubted'],
  // The first submission may only have been late.
  ['corrected and sent again', [enter, send, enter, send], true, 0, 'doubted'],
  ['corrected and refused', [enter, send, enter, refuse], true, 0, 'outdated'],
  ['corrected twice', [enter, send, enter, send, enter], true, 0, 'outdated'],
  ['corrected, found open and sent', [enter, send, enter, list, send], true, 0, 'arrived'],
] as const)('work that was %s (%#), once its job is withheld', async (_, steps, hasEnded, minutes, stage) => {
  // The job begins at time 0, so the minutes of a row are its age. 29 minutes are 1,740,000 ms,
  // under the 1,800,000 for which the door is held; 31 are 1,860,000, and by then a sent job can
  // only be doubted.
  vi.useFakeTimers({ now: 0 })
  const store = await startApp()
  store.begin(job)
  for (const step of steps) step(store)
  vi.setSystemTime(minutes * MINUTE)
  expect((await startApp()).stageOnceWithheld(job, hasEnded)).toBe(stage)
})

test('another job at the door ends what is under way there, of either kind, until it proves to be none', async () => {
  const { inventoryData, tallyData, supersede } = await startWithAll()
  const typed = { shoppingCode: 'QM1', doorNum: 'RIGHT_DOOR' }
  inventoryData.begin(job)
  tallyData.begin({ ...job, entry: typed })
  tallyData.update({ ...job, entry: typed }, { stage: 'sent' })
  // In the order inventory, tally. Both have the same door, but the first was begun by its
  // sticker, the second by the typed code.
  const stages = () => [inventoryData, tallyData].map((kind) => kind.stageOf(job))

  supersede('zhao', typed)
  supersede('lin', { ...entry, shoppingCode: 'R79' })
  supersede('lin', typed)()
  expect(stages()).toEqual(['open', 'sent'])
  // An unknown sticker may be that of the door whose code was typed.
  const restore = supersede('lin', { ...entry, shoppingCode: 'R79' }, { isSticker: true })
  // The tally was opened by its cabinet's own code, so its sticker is unknown and might be R79.
  // The inventory's is known to be R77.
  expect(stages()).toEqual(['open', 'doubted'])
  restore()
  supersede('lin', entry)
  expect(stages()).toEqual(['replaced', 'sent'])
  supersede('lin', typed)
  // Nothing is under way any more, so this call changes nothing and its undo has nothing to
  // restore. The doubt from the call before stays.
  supersede('lin', typed)()
  expect(stages()).toEqual(['replaced', 'doubted'])
  inventoryData.reopen('lin', entry)
  expect(stages()).toEqual(['open', 'doubted'])
})

test('a job that goes on after all is still known, beside one whose typed door might have been meant', async () => {
  const { tallyData, supersede } = await startWithAll()
  const typed = { ...elsewhere, entry: { shoppingCode: 'QM2', doorNum: 'RIGHT_DOOR' } }
  tallyData.begin(typed)
  // An open job without entries would be dropped when the next one is saved.
  tallyData.update(typed, { entered: { isFinalStock: false } })
  tallyData.begin(job)
  supersede('lin', entry, { isSticker: true })()
  expect(tallyData.resumable('lin', entry)).toMatchObject({ job })
})

test('a job that the back end has ended is not resumed, and one that has been done not saved again', async () => {
  const store = await startApp()
  store.begin(job)
  store.update(job, { entered: 'mine', stage: 'over' })
  expect(store.resumable('lin', entry)).toBeUndefined()
  store.end(job)
  store.update(job, { entered: 'mine' })
  expect(store.enteredAt(job)).toBeUndefined()
})

test('a failed save is told, spoils no earlier one, and is made up for', async () => {
  const store = await startApp()
  store.begin(job)
  store.update(job, { entered: 'early' })
  phone.room = 10
  store.update(job, { entered: 'late' })
  expect(phone.toast).toHaveBeenCalledOnce()
  expect((await startApp()).enteredAt(job)).toBe('early')
  phone.room = Infinity
  // An empty change saves the record once more, as the running app still holds it.
  store.update(job)
  expect((await startApp()).enteredAt(job)).toBe('late')
})
