/*
 * Checks the stored inventory work against a fake phone whose storage outlives the app. Each test
 * begins a job and saves two lines through one instance of the store, then loads the module afresh
 * to see what a restarted app would find. The shared `phone` object is the link between the two
 * instances, so it is emptied before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Job } from './job'

/**
 * Hoisted because `vi.mock` factories run before ordinary constants of this module exist.
 */
const phone = vi.hoisted(() => ({ texts: new Map<string, string>(), room: Infinity, toast: vi.fn() }))
vi.mock('@/utils/feedback', () => ({ toast: phone.toast }))
vi.mock('@/platform/credentials', () => ({ credentials: {} }))
vi.mock('@/platform/keyValue', () => ({
  keyValue: {
    read: (key: string) => phone.texts.get(key) ?? null,
    // Text longer than `room` is refused with false and leaves the earlier text in place;
    // otherwise `set` returns the map, which makes the answer true.
    write: (key: string, text: string) => text.length <= phone.room && !!phone.texts.set(key, text),
    remove: (key: string) => phone.texts.delete(key),
    onChangeInOtherTab: () => {},
  },
}))

async function startApp() {
  // Without this the import would give back the same module instance, and its memory would hide
  // what was never written.
  vi.resetModules()
  return (await import('./unfinishedWork')).inventoryData
}

const entry = { shoppingCode: 'R77', doorNum: 'RIGHT_DOOR' }
const job = { machineCode: 'QM1', doorNum: 'RIGHT_DOOR', owner: 'lin', entry } as Job
const goods = (skuId: number) => ({ skuId, stock: 5, systemStock: 5, switchState: false })

/**
 * Hands out the very objects that lie in the list, so a test can edit a line wherever it has moved
 * to.
 */
async function beginWork() {
  const store = await startApp()
  const [first, second] = [goods(1), goods(2)]
  const work = { inventoryId: 1, machineId: 1, onLineSkuList: [first, second] }
  store.begin(job)
  store.save(work)
  return { store, work, first, second }
}

const countsAfterRestart = async () =>
  (await startApp()).load()?.onLineSkuList.map(({ skuId, stock }) => `${skuId}:${stock}`)

beforeEach(() => {
  phone.texts.clear()
  phone.room = Infinity
})

// The cabinet QM1 is also known by the sticker R77, so either code resumes the job, but only with
// the same door and user.
test.each([
  ['by its sticker', 'lin', entry, true],
  ['by the typed code and its door', 'lin', { ...entry, shoppingCode: 'QM1' }, true],
  ['at the other door', 'lin', { shoppingCode: 'QM1', doorNum: 'DEFAULT_DOOR' }, false],
  ['at another cabinet', 'lin', { ...entry, shoppingCode: 'R78' }, false],
  ['by somebody else', 'zhao', entry, false],
])('resuming %s', async (_, owner, scanned, isResumed) => {
  await beginWork()
  expect((await startApp()).resumable(owner, scanned)).toEqual(isResumed ? job : undefined)
})

test('a number stays with its line when the lines move', async () => {
  const { store, work, first, second } = await beginWork()
  store.edit(work, first, { stock: 8 })
  work.onLineSkuList.unshift(goods(3))
  store.save(work)
  // The second line has moved from index 1 to 2 by now; a change kept by its old index would land
  // on item 1.
  store.edit(work, second, { stock: 0 })
  expect(await countsAfterRestart()).toEqual(['3:5', '1:8', '2:0'])
})

test('a failed save is told, spoils no earlier one, and is made up for', async () => {
  const { store, work, first, second } = await beginWork()
  store.edit(work, first, { stock: 8 })
  // Too little for three lines: the save and the edit after it both fail, hence two toasts. The
  // restart still reads 8, and the next edit that fits brings item 3 and the 9 along.
  phone.room = 100
  work.onLineSkuList.unshift(goods(3))
  store.save(work)
  store.edit(work, first, { stock: 9 })
  expect(phone.toast).toHaveBeenCalledTimes(2)
  expect(await countsAfterRestart()).toEqual(['1:8', '2:5'])
  phone.room = Infinity
  store.edit(work, second, { stock: 1 })
  expect(await countsAfterRestart()).toEqual(['3:5', '1:9', '2:1'])
})

test('a new job gets nothing of the last, and an ended one is not saved again', async () => {
  const { store, work, first } = await beginWork()
  store.edit(work, first, { stock: 8 })
  store.begin(job)
  expect([store.load(), store.resumable('lin', entry)]).toEqual([undefined, undefined])
  store.end()
  store.edit(work, first, { stock: 9 })
  expect(phone.texts.size).toBe(0)
})
