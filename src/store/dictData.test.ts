// @vitest-environment happy-dom
import { createPinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { getDictsArray, getEnumArray } from '@/api/dictionaries/dict'
import { RequestError } from '@/utils/errors'
import { useDictStore } from './dictData'

vi.mock('@/api/dictionaries/dict', () => ({ getDictsArray: vi.fn(), getEnumArray: vi.fn() }))
vi.mock('@/stack', () => ({}))

const dictsOf = (types: string[]) =>
  Object.fromEntries(types.map((type) => [type, [{ dictLabel: type, dictValue: 1, dictValueStr: 'ONE' }]]))
const call = vi.mocked(getDictsArray)
/**
 * One string for each call: `['ab', 'c']` means two calls, the first for `a` and `b`. So the
 * number of calls is compared along with what they ask for.
 */
const asked = () => call.mock.calls.map(([types]) => types.join(''))

beforeEach(() => {
  // Without the reset, calls from earlier tests would still be counted by `asked`.
  call.mockReset().mockImplementation(async (types) => ({ code: 200, message: '', data: dictsOf(types) }))
})

// A letter is a dictionary type, a word what one screen asks for; the screens of a round ask at once.
test.each([
  ['two screens share one call', [['ab', 'ab']], ['ab']],
  ['a type under way is not asked for again', [['ab', 'bc']], ['ab', 'c']],
  ['only missing types are asked for', [['ab'], ['bc'], ['ca']], ['ab', 'c']],
  ['a type named twice is asked for once', [['aa']], ['a']],
])('%s', async (_, rounds, calls) => {
  const store = useDictStore(createPinia())
  for (const screens of rounds) {
    // All screens of a round ask before a reply can come, and the next round waits for all
    // answers. So `ab` beside `bc` tests types under way, while `ab` and then `bc` tests loaded
    // ones.
    const answers = await Promise.all(screens.map((types) => store.GetDictData([...types])))
    expect(answers).toEqual(screens.map((types) => dictsOf([...types])))
  }
  expect(asked()).toEqual(calls)
})

// Only the first call goes wrong; after it the answer set in `beforeEach` applies again, so the
// retry can succeed.
test.each([
  ['a failure', () => call.mockRejectedValueOnce(new RequestError('后端接口连接异常'))],
  ['a refusal', () => call.mockResolvedValueOnce({ code: 406, message: '' })],
])('%s reaches all who wait, and can be tried again', async (_, arrange) => {
  arrange()
  const store = useDictStore(createPinia())
  // `Promise.all` would end at the first rejection and hide what the second caller got.
  const outcomes = await Promise.allSettled([store.GetDictData(['a']), store.GetDictData(['a'])])
  expect(outcomes.map(({ status }) => status)).toEqual(['rejected', 'rejected'])
  expect(await store.askAgain()).toEqual(dictsOf(['a']))
  // One call for the two that waited and one for `askAgain`, which is given no types and so has to
  // remember them.
  expect(asked()).toEqual(['a', 'a'])
})

test('enums add up, and the next run has them before any call', async () => {
  vi.mocked(getEnumArray).mockImplementation(async (names) => ({ code: 200, message: '', data: dictsOf(names) }))
  const store = useDictStore(createPinia())
  await store.GetEnumData(['a'])
  await store.GetEnumData(['b'])

  // Makes the import below run `dictData` afresh. As the Pinia is new too, the enums of both calls
  // can only come from something kept outside them.
  vi.resetModules()
  const nextRun = await import('./dictData')
  expect(nextRun.useDictStore(createPinia()).enumDataList).toEqual(dictsOf(['a', 'b']))
})
