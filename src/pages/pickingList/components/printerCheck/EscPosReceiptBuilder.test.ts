/*
 * Checks the receipt builder at two levels: the exact command bytes, and the columns that come out
 * once the text is decoded again. Both go through bytesOf, which builds a receipt and takes off
 * its fixed ending, so that a case lists only what its own steps add.
 */
import { expect, test } from 'vitest'
import { EscPosReceiptBuilder } from './EscPosReceiptBuilder'

type Steps = (receipt: EscPosReceiptBuilder) => EscPosReceiptBuilder

/**
 * The feed and the cut take three bytes each.
 */
const END = 6
const bytesOf = (steps: Steps, width?: number) => steps(new EscPosReceiptBuilder(width)).getBuffer().slice(0, -END)
const hex = (bytes: Uint8Array) => [...bytes].map((byte) => byte.toString(16).padStart(2, '0')).join(' ')

// The size byte holds the width less one in its upper half and the height less one in its lower.
// For 9 and 0, limited to 8 and 1, that is 7 * 16 + 0, or 70 in hex.
test.each<[string, Steps, string]>([
  ['a size beyond the limits', (it) => it.setFontSize(9, 0), '1d 21 70'],
  ['a triple size', (it) => it.setFontSize(3, 3), '1d 21 22'],
  ['a reset, which drops what came before', (it) => it.addText('a').reset(), '1b 40'],
  ['alignment and emphasis', (it) => it.setAlign(2).setBold().setBold(false), '1b 61 02 1b 45 01 1b 45 00'],
  ['line spacing', (it) => it.setLineSpacing(68).resetLineSpacing(), '1b 33 44 1b 32'],
  ['Chinese and Latin text', (it) => it.addText('货柜A　\n'), 'bb f5 b9 f1 41 a1 a1 0a'],
  ['what GBK lacks', (it) => it.addText('😀'), '3f'],
  ['a cut command within a name', (it) => it.addText('\x1dV\x00'), '20 56 20'],
])('bytes of %s', (_, steps, bytes) => expect(hex(bytesOf(steps))).toBe(bytes))

test('a receipt ends with three lines and its cut', () => {
  expect(hex(new EscPosReceiptBuilder().getBuffer(false))).toBe('1b 64 03 1d 56 00')
  expect(hex(new EscPosReceiptBuilder().getBuffer())).toBe('1b 64 03 1d 56 01')
})

const [dashes, blanks] = ['-', ' '].map((sign) => (count: number) => sign.repeat(count)) as [
  (count: number) => string,
  (count: number) => string,
]
/**
 * Nine characters take 18 columns, exactly the middle column at width 32: 32 - 6 - 8.
 */
const NINE = '一二三四五六七八九'

// The numbers are the paper's width and the scale. At 48 and 2 a line has 24 columns, split 4, 16
// and 4. "A" with seven characters takes 15, and an eighth would need 17, so it wraps.
test.each<[string, number, number, Steps, string[]]>([
  ['a divider', 32, 1, (it) => it.addTitleDivider('货柜'), [`${dashes(14)}货柜${dashes(14)}`]],
  ['an odd divider', 48, 2, (it) => it.addTitleDivider('货柜A'), [`${dashes(9)}货柜A${dashes(10)}`]],
  ['a title wider than the line', 32, 2, (it) => it.addTitleDivider(NINE), [NINE]],
  ['a separator', 32, 3, (it) => it.addSeparator(), [dashes(10)]],
  ['a heading', 32, 1, (it) => it.addTableData('序号', '商品名称', '数量'), [`序号  商品名称${blanks(14)}数量`]],
  [
    'a name of 20 characters',
    32,
    1,
    (it) => it.addTableData(1, `${NINE}${NINE}十个`, '*12'),
    [`1     ${NINE}     *12`, blanks(6) + NINE + blanks(8), `${blanks(6)}十个${blanks(22)}`],
  ],
  [
    'a name whose line ends a column short',
    48,
    2,
    (it) => it.addTableData(12, 'A一二三四五六七八', '*1'),
    ['12  A一二三四五六七   *1', `    八${blanks(18)}`],
  ],
  ['a count wider than its column', 48, 2, (it) => it.addTableData(1, '水', '*1000'), [`1   水${blanks(13)}*1000`]],
  ['a row without a name', 32, 1, (it) => it.addTableData(1, '', '*1'), []],
])('columns of %s', (_, width, scale, steps, lines) => {
  // The first three bytes are the size command, which isn't text.
  const text = bytesOf((receipt) => steps(receipt.setFontSize(scale, scale)), width).slice(3)
  // Each line ends with a line feed, so splitting leaves an empty string at the end. A row without
  // a name prints nothing and leaves only that.
  expect(new TextDecoder('gbk').decode(text).split('\n')).toEqual([...lines, ''])
})
