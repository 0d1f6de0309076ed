/*
 * Runs a `BluetoothPrinter` against an adapter made of plain functions, under fake timers.
 * `beforeEach` builds a working adapter anew, and a test replaces just the methods that it wants
 * to fail or observe. The printer's work goes through `settled`, which moves the clock while the
 * work is pending and turns a rejection into the text 'rejected'.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Adapter } from '@/platform/bluetooth/adapter'
import { BluetoothPrinter } from './bluetooth'
import { toast } from './feedback'

let adapter: Adapter
// `adapter` is read at the time of the call, so the printer gets the one that `beforeEach` has
// just built.
vi.mock('@/platform/bluetooth', () => ({ bluetooth: async () => adapter }))
vi.mock('./feedback', () => ({ toast: vi.fn() }))

const characteristic = (uuid: string, ...has: string[]) => ({
  uuid,
  properties: { write: has.includes('write'), notify: has.includes('notify'), indicate: has.includes('indicate') },
})
const refuse = () => Promise.reject(new Error('refused'))

beforeEach(() => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  adapter = {
    open: async () => {},
    async startDiscovery(onFound) {
      // Reports a, b, c and then a again: b has no name and the second a is a duplicate, which
      // leaves a and c.
      for (const deviceId of 'abca') onFound({ deviceId, name: deviceId === 'b' ? '' : deviceId })
    },
    stopDiscovery: vi.fn(async () => {}),
    isBlind: async () => true,
    connect: vi.fn(async () => {}),
    disconnect: vi.fn(async () => {}),
    // The first service can write and notify, but not with the same characteristic, so neither of
    // its two will do. The first that has both abilities is 3, where `indicate` stands in for
    // `notify`.
    services: async () => [
      { uuid: 'mute', characteristics: [characteristic('1', 'write'), characteristic('2', 'notify')] },
      {
        uuid: 'print',
        characteristics: [characteristic('3', 'write', 'indicate'), characteristic('4', 'write', 'notify')],
      },
    ],
    write: vi.fn(async () => {}),
  }
})
afterEach(() => vi.useRealTimers())

/** Lets all time pass. */
async function settled<T>(work: Promise<T>) {
  // The timers must run beside the work, as it may be waiting for them. `allSettled` lets them run
  // out even when the work rejects.
  const [outcome] = await Promise.allSettled([work, vi.runAllTimersAsync()])
  return outcome.status === 'fulfilled' ? outcome.value : 'rejected'
}

async function connected() {
  const printer = new BluetoothPrinter()
  await settled(printer.connect('a'))
  return printer
}

test('a search lists each named device once, and ends', async () => {
  expect(await settled(new BluetoothPrinter().initAndSearch())).toMatchObject([{ deviceId: 'a' }, { deviceId: 'c' }])
  expect(adapter.stopDiscovery).toHaveBeenCalledOnce()
})

test('45 bytes go to the first usable characteristic as 20, 20 and 5, each followed by 100 ms', async () => {
  const printer = await connected()
  const start = Date.now()
  const writes: unknown[] = []
  adapter.write = async ({ characteristicId }, bytes) => {
    writes.push([characteristicId, bytes[0], bytes.length, Date.now() - start])
  }
  // Each byte equals its index, so the first byte of a chunk tells its offset: 0, 20 and 40.
  const bytes = Uint8Array.from({ length: 45 }, (_, index) => index)
  // The writes start at 0, 100 and 200 ms; the pause after the last one makes it 300.
  expect(await settled(printer.send(bytes).then(() => Date.now() - start))).toBe(300)
  expect(writes).toEqual([
    ['3', 0, 20, 0],
    ['3', 20, 20, 100],
    ['3', 40, 5, 200],
  ])
})

test('a failed write stops, never completes, and parts from the printer', async () => {
  const printer = await connected()
  // The first write succeeds and the second is refused. 100 bytes would take five writes, so two
  // calls prove that sending stopped.
  vi.mocked(adapter.write).mockResolvedValueOnce().mockImplementationOnce(refuse)
  expect(await settled(printer.send(new Uint8Array(100)))).toBe('rejected')
  expect(adapter.write).toHaveBeenCalledTimes(2)
  expect(toast).toHaveBeenLastCalledWith('打印异常，请重试')
  expect([printer.isConnected, vi.mocked(adapter.disconnect).mock.calls]).toEqual([false, [['a']]])
})

// Each row gives the message, the adapter methods to replace and the step to run. In the second
// row for `connect`, the adapter connects at once and reports the loss 500 ms later, which must
// still fail the step. The last row needs no fault, as nothing was connected before sending.
test.each<[string, Partial<Adapter>, (printer: BluetoothPrinter) => Promise<unknown>]>([
  ['请开启蓝牙', { open: refuse }, (printer) => printer.initAndSearch()],
  ['搜索设备失败，请重试', { startDiscovery: refuse }, (printer) => printer.initAndSearch()],
  ['未发现打印机，请打开手机定位后重试', { startDiscovery: async () => {} }, (printer) => printer.initAndSearch()],
  ['连接失败', { connect: refuse }, (printer) => printer.connect('a')],
  ['连接失败', { connect: async (_, onLost) => void setTimeout(onLost, 500) }, (printer) => printer.connect('a')],
  ['未找到可用的服务和特征值', { services: async () => [] }, (printer) => printer.connect('a')],
  ['请先连接蓝牙打印机', {}, (printer) => printer.send(new Uint8Array(1))],
])('a failure is told as %s, and leaves no printer', async (text, fault, step) => {
  Object.assign(adapter, fault)
  const printer = new BluetoothPrinter()
  expect([await settled(step(printer)), printer.isConnected]).toEqual(['rejected', false])
  // Comparing the whole list of calls also proves that the failure is told just once.
  expect(vi.mocked(toast).mock.calls).toEqual([[text]])
})
