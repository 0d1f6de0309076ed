/*
 * Prints records and reads the bytes back as paper, so the receipts are checked by what they show:
 * text, sizes, alignment and cut. One case covers a receipt for each list on narrow paper, the
 * other a summary on wide paper.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { PrintRecord } from '@/api/stock/pickingList'
import { readPaper } from '@/platform/bluetooth/paper'
import { buildReceipts, type PrintChoice } from './receipts'

// The clock stands still because the printing time is part of the text. Months count from 0, so 2
// is March.
beforeEach(() => vi.useFakeTimers({ now: new Date(2026, 2, 4, 5, 6, 7) }))
afterEach(() => vi.useRealTimers())

function print(records: PrintRecord[], choice: PrintChoice) {
  // All receipts are joined into one stream, as one run would print them, and the paper is then
  // divided into slips again.
  const bytes = buildReceipts(records, choice).flatMap((receipt) => [...receipt])
  return readPaper(bytes, choice.printerWidth).slips.map(({ lines, cut }) => ({
    cut,
    sizes: [...new Set(lines.map(({ scale, align }) => `${scale}× ${align ? 'centred' : 'left'}`))],
    text: lines.map(({ characters }) => characters.map(({ text }) => text).join('')).filter(Boolean),
  }))
}

test('each list gets a receipt that names its door, and only the last is cut off', () => {
  const water = [{ skuName: '矿泉水', verificationTotal: '12' }]
  // The second record has an empty list, which must leave no section, and goods without name or
  // count, which print as "-" and "*0". The third has a line break in its name, which must become
  // a space.
  const slips = print(
    [
      { machineName: '东门', machineCode: 'QM1', doors: 4, doorNum: 'THIRD_DOOR', replenishmentSkuList: water },
      { machineCode: 'QM2', doors: 2, doorNum: 'RIGHT_DOOR', removeSkuList: [{}], replenishmentSkuList: [] },
      { machineName: '西\n门', doors: 1, doorNum: 'DEFAULT_DOOR', operaUserName: '陈远' },
    ],
    { printType: 'alonePrinter', printerWidth: 32 },
  )
  const [time, heading] = ['打印时间：2026-03-04 05:06:07', '序号  商品名称              数量']
  expect(slips.map(({ cut }) => cut)).toEqual(['partial', 'partial', 'full'])
  expect(slips[0]?.sizes).toEqual(['2× centred', '1× left'])
  expect(slips.map(({ text }) => text)).toEqual([
    [
      ...['东门-3门备货单', '货柜名称：东门-3门', '货柜编码：QM1', '打印人：-', time],
      ...['------------补货商品------------', heading, '1     矿泉水                 *12'],
    ],
    [
      ...['QM2-2门备货单', '货柜名称：-', '货柜编码：QM2', '打印人：-', time],
      ...['------------撤货商品------------', heading, '1     -                       *0'],
    ],
    ['西 门备货单', '货柜名称：西 门', '货柜编码：-', '打印人：陈远', time],
  ])
})

test('a summary lists its doors, and on 80 mm is a size larger', () => {
  const machineList = [
    { machineName: '东门', doors: 4, doorNum: 'FOURTH_DOOR' },
    { machineCode: 'QM2', doors: 1 },
  ]
  const [slip, ...others] = print([{ operaUserName: '陈远', machineList }], {
    printType: 'collectPrinter',
    printerWidth: 48,
  })
  expect([slip?.cut, slip?.sizes, others]).toEqual(['full', ['3× centred', '2× left'], []])
  // Joined, because the title takes 20 columns and a line at triple size has only 16. The check
  // thus doesn't depend on where it wraps.
  expect(slip?.text.slice(0, -4).join('')).toBe('2026-03-04汇总备货单打印人：陈远打印时间：2026-03-04 05:06:07')
  // The last four lines are the section's divider, its heading and the two doors. Their last
  // column is blank, hence the trimming.
  expect(slip?.text.slice(-4).map((line) => line.trimEnd())).toEqual([
    '--------汇总货柜--------',
    '序号货柜名称',
    '1   东门-4门',
    '2   QM2',
  ])
})
