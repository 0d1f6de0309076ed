import { afterEach, expect, test, vi } from 'vitest'
import { write } from '@/utils/request'
import { complete, LIMITS, TEMPERATURES, valuesInForce } from './controller'
import { dayTabs } from './historyChart'
import { requestByOrder } from './sequentialRequest'

vi.mock('vant', () => ({ showToast: vi.fn() }))
vi.mock('@/utils/request', () => ({ write: vi.fn() }))
afterEach(() => vi.useRealTimers())

test.each([
  [
    '{"temperatureUpperLimit":"22","temperatureLowerLimit":-2}',
    { temperatureUpperLimit: 22, temperatureLowerLimit: 0 },
  ],
  ['{"temperatureUpperLimit":', undefined],
  ['null', undefined],
  [null, undefined],
])('the factory values %s fill in what is not set', (factorySetting, limits) => {
  const values = valuesInForce({ temperatureUpperLimit: null, temperatureLowerLimit: 0, factorySetting })
  expect(complete(values, LIMITS)).toEqual(limits)
})

test('settings go one by one, and none after the first that is refused', async () => {
  const values = {
    temperatureSetting: -1,
    temperatureReturnDifference: 2,
    temperatureUpperLimit: 3,
    temperatureLowerLimit: -4,
  }
  const sent = vi.mocked(write)
  sent
    .mockResolvedValueOnce({ code: 200, message: '', data: null })
    .mockResolvedValue({ code: 201, message: '温控器无响应' })
  await requestByOrder(7, [], values)
  await expect(requestByOrder(7, TEMPERATURES, values)).rejects.toThrow('温控器无响应')
  expect(sent.mock.calls.map(([address]) => address.split('/controller/')[1])).toEqual([
    'setTemperatureSetting/7/-1',
    'setTemperatureReturnDifference/7/2',
  ])
})

test("the days are the phone's, and go as 00:00 UTC", () => {
  vi.setSystemTime('2024-03-02T01:00:00+08:00')
  const days = dayTabs()
  expect(days.map(({ name }) => name)).toEqual(['今日', '昨日', '02/29', '02/28', '02/27'])
  expect(days[0]?.timestamp).toBe(Date.UTC(2024, 2, 2))
})
