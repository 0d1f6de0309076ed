/*
 * Pins how many door tabs a count yields and which host a door's QR code leads to.
 */
import { expect, test } from 'vitest'
import { doorTabs, type QrHosts, qrAddress } from './doors'

// NaN fails every comparison, which leaves door 1; 99 is capped by the four known codes.
test.each([
  [Number.NaN, ['DEFAULT_DOOR']],
  [2, ['DEFAULT_DOOR', 'RIGHT_DOOR']],
  [99, ['DEFAULT_DOOR', 'RIGHT_DOOR', 'THIRD_DOOR', 'FOURTH_DOOR']],
])('%d doors are addressed as %j without a dictionary', (count, codes) => {
  expect(doorTabs(1, count).map((tab) => tab.ref.doorNum)).toEqual(codes)
})

/**
 * 17 stands before 7 on purpose: a search for "7=" anywhere in the entry would hit "17=" first.
 */
const hosts: QrHosts = {
  qrHost: 'https://public',
  privateQrHost: 'https://private',
  privateBaseUrl: 'https://own.example',
  companyQrHosts: ['17=https://seventeen', '7=https://seven'],
}

// An empty private base URL must not match, though every string contains it. An empty private host
// gives no address instead of the public one.
test.each<[number, string, Partial<QrHosts>, string | undefined]>([
  [7, 'https://own.example', {}, 'https://seven/little/v1/R1'],
  [1, 'https://own.example', {}, 'https://private/little/v1/R1'],
  [1, 'https://api.example', {}, 'https://public/little/v1/R1'],
  [1, 'https://api.example', { privateBaseUrl: '' }, 'https://public/little/v1/R1'],
  [1, 'https://own.example', { privateQrHost: '' }, undefined],
])('the QR code of company %d at %s with %j leads to %s', (companyId, baseUrl, changed, address) => {
  expect(qrAddress('R1', { companyId, baseUrl }, { ...hosts, ...changed })).toBe(address)
})
