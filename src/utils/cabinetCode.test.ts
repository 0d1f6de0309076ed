/*
 * Runs scanned texts through both parsers and door codes through the label helpers, as tables of
 * input and expected result. The three invented hosts pick the branch for each link form;
 * `other.test` is none of them, so its links fall through to the general rules.
 */
import { expect, test } from 'vitest'
import { doorSuffix, findDictValueStr, getDoor, parseCabinetCode, parseStickerCode } from './cabinetCode'

const hosts = { partnerShoppingHost: 'shop.test', partnerQrHost: 'qr.test', consumerH5Host: 'h5.test' }

// The "weight" row also contains a shopping link and a code with R, yet neither the shop rule nor
// door 2 applies. In the `h5.test` row `barcode=1` is passed over, because the pattern wants ? or
// & right before `code`.
test.each([
  ['QM001', 'QM001', 1, 'own'],
  ['r0042', 'r0042', 2, 'own'],
  ['https://other.test/a/R77?from=sticker', 'R77', 2, 'own'],
  ['https://other.test/page?code=QM9&x=1', 'QM9', 1, 'own'],
  ['https://shop.test/shopping/A/B?n=7', 'A-B-7', 1, 'own'],
  ['https://shop.test/shopping/A/B?n=', 'A-B', 1, 'own'],
  ['https://shop.test/shopping/A/B', 'A-B', 1, 'own'],
  ['https://qr.test/mp/f/x?cabinet_code=C5&y=1', 'C5', 1, 'own'],
  ['https://h5.test/#/buy?barcode=1&code= R8 &to=/home', 'R8', 2, 'own'],
  ['alipays://start?query=terminalId%3DR123%26a%3Dshop.test/shopping/A/B', 'R123', 1, 'weight'],
])('%s is cabinet %s, door %i', (text, code, doorNum, kind) => {
  expect(parseCabinetCode(text, hosts)).toEqual({ code, doorNum, kind, isFacePayment: false })
})

// The broken escape makes decoding throw, so even its readable `terminalId=1` is given up.
test.each([
  '',
  'https://other.test/',
  'alipays://start?appId=1',
  'alipays://start?terminalId=1&bad=%E0%A4%A',
  'https://h5.test/buy?id=3',
  'https://qr.test/mp/f/x',
])('"%s" holds no code', (text) => expect(parseCabinetCode(text, hosts)).toBeUndefined())

test('a face-payment link is told apart', () => {
  expect(parseCabinetCode('https://other.test/QM1?avFace=1', hosts)).toMatchObject({ code: 'QM1', isFacePayment: true })
})

// Every text includes an empty host, so without the guard this link would read as "A-B".
test('hosts that are not set match no link', () => {
  const unset = { partnerShoppingHost: '', partnerQrHost: '', consumerH5Host: '' }
  expect(parseCabinetCode('https://other.test/shopping/A/B', unset)?.code).toBe('B')
})

// The dictionary holds door 2 alone: its SIDE_DOOR beats the fixed RIGHT_DOOR, while 3 and 4 fall
// back to the fixed codes.
test.each([
  [2, 'SIDE_DOOR'],
  [3, 'THIRD_DOOR'],
  ['4', 'FOURTH_DOOR'],
  [5, ''],
])('door %s has the code "%s", never that of another door', (doorNum, code) => {
  expect(findDictValueStr(doorNum, [{ dictLabel: '2门', dictValue: '2', dictValueStr: 'SIDE_DOOR' }])).toBe(code)
})

test.each([
  ['THIRD_DOOR', '3门'],
  [null, '1门'],
  ['ALL_DOOR', '--'],
])('the door %s reads %s', (code, label) => expect(getDoor(code)).toBe(label))

// Unlike `getDoor`, a missing door isn't taken for the first one here.
test.each([
  [1, 'DEFAULT_DOOR', ''],
  ['2', 'DEFAULT_DOOR', '(1门)'],
  [4, 'THIRD_DOOR', '(3门)'],
  [4, 'FOURTH_DOOR', '(4门)'],
  [4, 'ALL_DOOR', ''],
  [2, null, ''],
])('of %s doors, %s is labelled "%s"', (doors, doorNum, label) => expect(doorSuffix({ doors, doorNum })).toBe(label))

// With web links off, `page?code=ABC` yields its path piece, "page".
test.each([
  ['alipays://start?query=terminalId%3DR123%26a%3Dshop.test/shopping/A/B', 'R123'],
  ['alipays://start?terminalId=R123&off=5%', 'R123'],
  ['https://shop.test/shopping/A/B?n=3', 'A-B-3'],
  ['https://qr.test/mp/f/x?y=1', undefined],
  ['https://h5.test/page?code=ABC', 'page'],
  ['R12345?x=1', 'R12345'],
  ['https://other.test/', undefined],
])('the self-test reads %s as %s', (text, code) => expect(parseStickerCode(text, hosts)).toBe(code))
