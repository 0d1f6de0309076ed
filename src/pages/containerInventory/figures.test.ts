import { expect, test } from 'vitest'
import type { DoorStock, StockChangeRecord } from '@/api/stock/stock'
import { isTooLong, type Stocking, shortageField, stockingOf, unappliedStock } from './figures'

const [OWN, CABINET] = ['suggestReplenish', 'machineLastReplenishmentTotalSales']
const bySales = (rule: number) => ({ replenishmentCreateType: 'SALES_VOLUME', merchantSellComputeRule: rule }) as const

test.each<[Partial<DoorStock>, Stocking | undefined, string | undefined]>([
  [{ replenishmentCreateType: 'CAPACITY', merchantSellComputeRule: 2 }, undefined, OWN],
  [bySales(1), undefined, OWN],
  [bySales(2), undefined, CABINET],
  [{}, undefined, undefined],
  [bySales(2), { tallyType: '1', merchantSellComputeRule: '2' }, OWN],
  [{}, { tallyType: '2', merchantSellComputeRule: '2' }, CABINET],
  [{}, { tallyType: '2', merchantSellComputeRule: '1' }, undefined],
  [bySales(1), stockingOf([{ configCode: 'TALLY_TYPE', configValue: '1' }]), undefined],
])('the shortage of %o, for a merchant with %o, is %s', (row, own, field) =>
  expect(shortageField({ machineId: 1, doorNum: 'DEFAULT_DOOR', ...row }, own)).toBe(field),
)

test.each<[StockChangeRecord['sourceType'], number | string, number | string, number | undefined]>([
  ['SALE', 2, 0, 8],
  ['SALE', 10, 0, 0],
  ['SALES_RETURN', '2', '0', 12],
  ['SALE', '2', 2, undefined],
  ['SALE', 2, -2, undefined],
  ['SALE', 0, 1, undefined],
  ['INVENTORY', 2, 0, undefined],
])('a %s of %s from 10 that changed the stock by %s would have left %s', (sourceType, sellNum, changeStock, left) =>
  expect(unappliedStock({ sourceType, sellNum, changeStock, changeBeforeStock: '10' })).toBe(left),
)

test.each([
  ['2026-02-01', false],
  ['2026-03-03', false],
  ['2026-03-04', true],
])('from 1 February to %s is too long: %s', (last, expected) => expect(isTooLong(['2026-02-01', last])).toBe(expected))
