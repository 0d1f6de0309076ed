// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { launch } from '@/platform/web'
import { workOrderPayment as payment } from './awaited'

vi.mock('@/platform/web', () => ({ launch: vi.fn() }))
vi.mock('@/utils/feedback', () => ({ toast: vi.fn() }))

const ADDRESS = 'https://pay.example/1'

// Only the mock is reset. Stored payments outlast a test, so each one begins a payment of its own
// first.
beforeEach(() => void vi.mocked(launch).mockReset().mockResolvedValue(true))

test('a payment is saved before the app is left, and awaited only for its subject', async () => {
  let saved: unknown
  // Looks into the storage at the moment of launch; an id saved any later would be missing here.
  vi.mocked(launch).mockImplementation(async () => {
    saved = localStorage.getItem('workPaymentRecordId')
    return true
  })
  await payment.leaveToPay(7, 501, 'alipays://platformapi/startapp?appId=1')
  expect([saved, payment.idFor('7'), payment.idFor(8)]).toEqual(['501', 501, undefined])
})

test('a new payment warns again, and the result of the one that it replaced does not end it', async () => {
  await payment.leaveToPay(7, 501, ADDRESS)
  payment.dismissNotice()
  await payment.leaveToPay(7, 502, ADDRESS)
  // 501 is no longer the stored id, so `forget` returns false and removes nothing.
  expect([payment.wantsNotice(), payment.forget(501), payment.idFor(7)]).toEqual([true, false, 502])
  expect([payment.forget(502), payment.idFor(7)]).toEqual([true, undefined])
})

// The first two have a scheme that the pattern for payment addresses doesn't admit; null is no
// address at all.
test.each(['javascript:alert(1)', 'market://details?id=other', null])(
  '%s is not opened, and the earlier payment is still awaited',
  async (url) => {
    await payment.leaveToPay(7, 501, ADDRESS)
    await expect(payment.leaveToPay(8, 502, url)).rejects.toThrow('无法打开支付页面')
    // The only launch is that of payment 501, whose id and subject are put back after the refusal.
    expect([vi.mocked(launch).mock.calls, payment.idFor(7), payment.idFor(8)]).toEqual([[[ADDRESS]], 501, undefined])
  },
)
