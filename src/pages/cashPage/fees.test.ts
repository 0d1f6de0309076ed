/*
 * Checks which entry each payment card takes, why it can't be paid, and how the platform fee's dot
 * joins two states.
 */
import { expect, test } from 'vitest'
import type { FeeItem, UnpaidFee } from '@/api/finance/fees'
import { cardsOf, paymentObjection, unpaidCard } from './fees'

test('there are three cards, each with the last entry of its code, and each says why it can not be paid', () => {
  const fees = [
    { busCode: 'SERVICE_PAYMENT', unpaidAmount: 0 },
    { busCode: 'OTHER', unpaidAmount: 9 },
    { busCode: 'RECOG_PAYMENT', unpaidAmount: '0.00', hasAuditing: true },
    { busCode: 'SERVICE_PAYMENT', unpaidAmount: 5, hasAuditing: true },
  ] as UnpaidFee[]
  // The device debt has no entry, so nothing is owed. The recognition fee is under audit too, but
  // a sum of 0.00 is told first. The service fee goes by its later entry of 5.
  expect(cardsOf(fees).map(paymentObjection)).toEqual([
    '无需支付！',
    '无需支付！',
    '存在银行转账审核中，暂不支持进行支付！',
  ])
})

// Only INIT gives success. Without a work status there is no dot, even if the renewal is known.
test.each<[FeeItem, object | undefined]>([
  [
    { machineWorkStatus: 'COMPANY_DISABLE', feeSimRenewStatus: 'INIT' },
    { text: '已锁定-待续费', type: 'success' },
  ],
  [
    { machineWorkStatus: 'ABLE', feeSimRenewStatus: 'UN_RENEW' },
    { text: '启用中-不再续费', type: 'danger' },
  ],
  [{ machineWorkStatus: 'ABLE' }, { text: '启用中', type: 'danger' }],
  [{ feeSimRenewStatus: 'INIT' }, undefined],
])('the platform fee %j has the dot %j', (item, dot) => {
  expect(unpaidCard('FEE_PLATFORM', item).dot).toEqual(dot)
})
