// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { send } from '@/platform/http'
import { isEndpointInArray, uploadAlisLog } from './aliYunLog'
import type { LogInfo } from './logMask'

// The endpoint must be filled in, as `uploadAlisLog` returns before sending when there is none.
vi.mock('@/settings', () => ({ settings: { logEndpoint: 'log.example', version: '1.2.3' } }))
// Each upload fails here, so every test also relies on the failure being swallowed; otherwise the
// run would report an unhandled rejection.
vi.mock('@/platform/http', () => ({ send: vi.fn(() => Promise.reject(new Error('no line'))) }))

/**
 * The address is built and handed to `send` before `uploadAlisLog` returns, so the last call can
 * be read without waiting.
 */
function sentRecord(info: LogInfo) {
  uploadAlisLog('Error', info)
  return new URL(vi.mocked(send).mock.lastCall?.[0] ?? '')
}

/**
 * `searchParams` undoes the percent encoding, which leaves the JSON as the log would receive it.
 */
const sentInfo = (info: LogInfo) => JSON.parse(sentRecord(info).searchParams.get('info') ?? '')

test('a record has the form that the log service expects', () => {
  const { origin, pathname, searchParams } = sentRecord({ message: '盘存 & 提交' })
  expect(origin + pathname).toBe('https://qmv-applet-log.log.example/logstores/qmv-applet-log/track')
  expect(Object.fromEntries(searchParams)).toMatchObject({
    APIVersion: '0.6.0',
    info: '{"message":"盘存 & 提交"}',
    level: 'Error',
    appVersion: '1.2.3',
    logSource: 'APP',
  })
})

// Each row holds a title, the record given and the record expected. A field that the expected
// record lacks was withheld whole, as `params` is for the two addresses that contain
// `/subMchPayInfoApp` or `/userApp/`. The reply's `code` of 500 survives although its name alone
// would be masked.
test.each<[string, LogInfo, LogInfo]>([
  ['in form text', { params: 'name=a&password=hunter2' }, { params: 'name=a&password=***' }],
  ['in the address', { url: 'https://h/x?mobile=13800000001&n=1' }, { url: 'https://h/x?mobile=***&n=1' }],
  [
    'that is checked before an application',
    { url: 'https://h/subMchPayInfoApp/preCheckFiled?checkFiled=330106880512001', params: '{"x":"李"}' },
    { url: 'https://h/subMchPayInfoApp/preCheckFiled?checkFiled=***' },
  ],
  ['in a JSON body', { params: '{"code":"123456","id":1}' }, { params: '{"code":"***","id":1}' }],
  [
    'by its value',
    {
      params: '{"userQueryKey":"13912345678"}',
      url: 'https://h/x?key=li%40mail.cn',
      message: '11010119900307123X已存在',
    },
    { params: '{"userQueryKey":"***"}', url: 'https://h/x?key=***', message: '***已存在' },
  ],
  [
    'deep in a reply',
    { resolve: { code: 500, data: [{ grant: { access_token: 't', AccessKeySecret: 's' } }] } },
    { resolve: { code: 500, data: [{ grant: { access_token: '***', AccessKeySecret: '***' } }] } },
  ],
  [
    'under any name of a password call',
    { url: 'https://h/app/userApp/resetPwd', params: '{"x":"hunter2"}', resolve: { code: 4 } },
    { url: 'https://h/app/userApp/resetPwd' },
  ],
])('a secret %s stays on the phone', (_, info, expected) => {
  expect(sentInfo(info)).toEqual(expected)
})

// The value has 19 digits without a break, too many for the patterns of mobile and identity
// numbers, so the field's name alone decides whether it is masked.
test.each([
  ['accountNo bankNo accountName bankReservedPhone destinationAccountNumber aliPayAccount', '***'],
  ['legalName legalCertNo adminName adminCertNo adminEmail contactMobile mchName', '***'],
  ['machineCode shoppingCode barcode orderId skuName', '1912345678901234567'],
])('%s are logged as %s', (names, logged) => {
  const all = (value: string) => Object.fromEntries(names.split(' ').map((name) => [name, value]))
  expect(sentInfo({ params: all('1912345678901234567') }).params).toEqual(all(logged))
})

// The reply is turned into JSON text and cut to 2000 characters plus an ellipsis, 2001 in all, so
// `resolve` arrives as a string and has a length.
test('a long reply is cut', () => {
  expect(sentInfo({ resolve: { data: 'x'.repeat(50_000) } }).resolve.length).toBeLessThan(2100)
})

// The endpoint must come right after the host: `v2/` in front of it is enough to prevent the
// match.
test.each([
  ['https://any.host/api-merchant-admin-app/strategySkuApp/changeOnLineSkuCheckApp', true],
  ['https://any.host/v2/api-merchant-admin-app/strategySkuApp/changeOnLineSkuCheckApp', false],
])('a success of %s is logged: %s', (address, expected) => {
  expect(isEndpointInArray(address)).toBe(expected)
})
