/*
 * Pins the stamp geometry to worked numbers, for vouchers of several sizes and for text laid once
 * or as a grid.
 */
import { expect, test } from 'vitest'
import { fitWithin, textLayout, VOUCHER_SIDE, voucherLayout } from './stampLayout'

const info = { addImgRess: '文三路90号', machineName: '一楼大厅' }

// The first is scaled by 0.375, so the minimum sizes apply: 1125 - 3 * 15 - 2 * 20 - 10 = 1030,
// then steps of 20 + 10. The third keeps its size and the full 28 and 20.
test.each([
  { width: 4000, height: 3000, result: [1500, 1125], fontSize: 20, margin: 15, tops: [1030, 1060, 1090] },
  { width: 1200, height: 1600, result: [1125, 1500], fontSize: 26, margin: 18, tops: [1380, 1420, 1460] },
  { width: 1200, height: 1500, result: [1200, 1500], fontSize: 28, margin: 20, tops: [1369, 1412, 1455] },
  // 1500 / 2728 * 2728 falls just short of 1500.
  { width: 2728, height: 2046, result: [1500, 1125], fontSize: 20, margin: 15, tops: [1030, 1060, 1090] },
])('a voucher of $width × $height has room for three lines', ({ result, fontSize, margin, tops, ...original }) => {
  const { width, height } = fitWithin(original, VOUCHER_SIDE)
  const layout = voucherLayout(original, '12:00', info)
  expect([width, height]).toEqual(result)
  expect(layout).toMatchObject({ fontSize, margin, lines: tops.map((y) => ({ y })) })
  expect(Math.max(...layout.lines.map(({ y }) => y)) + layout.fontSize).toBeLessThan(height - 10)
})

test('without an address the name moves up and keeps its icon', () => {
  // A blank address counts as none. Icon 2 is the name's place among the inputs, not among the
  // lines shown.
  expect(voucherLayout({ width: 4000, height: 3000 }, '12:00', { ...info, addImgRess: '  ' }).lines).toEqual([
    { text: '12:00', icon: 0, y: 1030 },
    { text: '一楼大厅', icon: 2, y: 1060 },
  ])
})

test('a licence gets its text once through the centre, or all over', () => {
  const size = { width: 1000, height: 320 }
  expect(textLayout(size, false)).toMatchObject({ fontSize: 40, degrees: -20, points: [{ x: 500, y: 160 }] })
  const { points } = textLayout(size, true)
  // Rows every 160 give 0 and 160, columns every 240 give 0 to 960: 2 * 5 points.
  expect([points.length, points.at(-1)]).toEqual([10, { x: 960, y: 160 }])
})
