// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { getMaxCapacity, getOnlineGoods, type ShelfDoor, submitGoods } from '@/api/shelves/doorGoods'
import { checkStrategyNew } from '@/api/strategies/strategy'
import type { Conflicts } from '@/components/repel-goods-modal/check'
import { RequestError, UnknownOutcome } from '@/utils/errors'
import { type DoorResult, otherDoorOf, putAway, unshelve } from './runs'

// The rest of the module stays real, because `runs` also takes `BY_NAME` from it.
vi.mock('@/api/shelves/doorGoods', async (original) => ({
  ...(await original()),
  getMaxCapacity: vi.fn(),
  getOnlineGoods: vi.fn(),
  submitGoods: vi.fn(),
}))
vi.mock('@/api/strategies/strategy', () => ({ checkStrategyNew: vi.fn() }))

const left = { machineId: 1, machineCode: 'QM1', doorNum: 'DEFAULT_DOOR' }
const both = [left, otherDoorOf(left)]
const ok = <T>(data: T) => ({ code: 200 as const, message: '', data })
/**
 * The ids run from 0, so `goods(2)` holds goods 0 and 1.
 */
const goods = (count: number) => Array.from({ length: count }, (_, skuId) => ({ skuId, skuGroupId: 1, price: 3 }))
const cart = (count: number) => goods(count).map((each) => ({ goods: each, typed: {} }))
const never = async () => undefined

/**
 * Turns each result into one word or text: the message of a tip, the type of any other failure, or
 * "done". The number of entries shows how many doors were tried.
 */
const told = (results: DoorResult[]) =>
  results.map(({ failure }) => (failure?.failType === 'tips' ? failure.errorMessage : (failure?.failType ?? 'done')))
const sentTo = () => vi.mocked(submitGoods).mock.calls.map(([{ doorNum }]) => doorNum)

beforeEach(() => {
  // Replies and recorded calls of the test before are dropped, so `sentTo` starts empty and every
  // default must be set again.
  vi.resetAllMocks()
  vi.mocked(getMaxCapacity).mockResolvedValue(ok(10))
  // Goods 0 to 7 are on sale from library 2, while the cart offers the same ids from library 1.
  // They take 8 of the 10 places, which leaves room for 2.
  vi.mocked(getOnlineGoods).mockResolvedValue(ok(goods(8).map((each) => ({ ...each, skuGroupId: 2 }))))
  vi.mocked(checkStrategyNew).mockResolvedValue(ok({ success: true }))
  vi.mocked(submitGoods).mockResolvedValue(ok(null))
})

// Three goods exceed the room of 2 at the first door, so there is one result and no submission.
test.each([
  [2, ['done', 'done'], ['DEFAULT_DOOR', 'RIGHT_DOOR']],
  [3, ['选择商品数量已超出货柜可上架数量！'], []],
])(
  'with 8 of 10 places taken, %i goods give %j, also where they only replace others',
  async (count, results, doors) => {
    expect(told(await putAway(both, cart(count), never))).toEqual(results)
    expect(sentTo()).toEqual(doors)
  },
)

// The last column counts submissions: 0 where the run ends before `submitGoods`, 1 where that call
// itself fails. An empty message gives way to the default text, while "无结果" is shown as received.
test.each([
  ['a failed load', () => vi.mocked(getMaxCapacity).mockRejectedValue(new RequestError('网络异常')), '网络异常', 0],
  ['a broken strategy', () => vi.mocked(checkStrategyNew).mockResolvedValue(ok({ success: false })), 'strategy', 0],
  [
    'an unanswered check',
    () => vi.mocked(checkStrategyNew).mockResolvedValue({ code: 201, message: '' }),
    '上架失败',
    0,
  ],
  ['a lost reply', () => vi.mocked(submitGoods).mockRejectedValue(new UnknownOutcome('未知')), 'unknown', 1],
  ['a refusal', () => vi.mocked(submitGoods).mockRejectedValue(new RequestError('柜门异常')), '柜门异常', 1],
  [
    'a reply other than 200',
    () => vi.mocked(submitGoods).mockResolvedValue({ code: 201, message: '无结果' }),
    '无结果',
    1,
  ],
])('%s ends the run at this door, and the other is not tried', async (_, arrange, result, submissions) => {
  arrange()
  expect(told(await putAway(both, cart(1), never))).toEqual([result])
  expect(sentTo()).toHaveLength(submissions)
})

// The first door is already done when the second one fails, and its success stays in the results.
// The empty object stands for conflicts, since being defined is enough to stop the door.
test.each([
  ['that the other door excludes', async () => ({}) as Conflicts, 'exclusive'],
  ['whose check there failed', () => Promise.reject(new RequestError('网络异常')), '网络异常'],
])('goods %s stay at this one', async (_, checkOther, result) => {
  const findConflicts = async ({ doorNum }: ShelfDoor) => (doorNum === 'RIGHT_DOOR' ? checkOther() : undefined)
  expect(told(await putAway(both, cart(1), findConflicts))).toEqual(['done', result])
  expect(sentTo()).toEqual(['DEFAULT_DOOR'])
})

test('unshelving asks no strategy, and a reply without a result is a failure', async () => {
  // The replies are used up in order: the first door succeeds, and the second gets a code other
  // than 200 without a message, hence the default text.
  vi.mocked(submitGoods).mockResolvedValueOnce(ok(null)).mockResolvedValueOnce({ code: 201, message: '' })
  // A door that is neither of the usual two has `DEFAULT_DOOR` as its other door.
  const third = { ...left, doorNum: 'THIRD_DOOR' }
  expect(told(await unshelve([third, otherDoorOf(third)], goods(2)))).toEqual(['done', '下架失败'])
  expect(sentTo()).toEqual(['THIRD_DOOR', 'DEFAULT_DOOR'])
  expect(checkStrategyNew).not.toHaveBeenCalled()
})
