/*
 * With every right held, only an organization's standing as merchant or top level can take entries
 * away, which is what these cases check.
 */
import { expect, test, vi } from 'vitest'
import { entriesFor, operationsCentre, quickOperations } from './entries'

// The entries touch the stack only inside `open`, which isn't called here, so an empty mock is
// enough.
vi.mock('@/stack', () => ({}))

const all = [...quickOperations('1'), ...operationsCentre]
const ofMerchants = ['扫码配货', '扫码盘点', '商品模板', '断品预警', '物料改造']
const ofTheTop = ['运营策略', '价格白名单']

test.each([
  { isMerchant: true, isTopLevel: true, lacks: [] },
  { isMerchant: true, isTopLevel: false, lacks: ofTheTop },
  { isMerchant: false, isTopLevel: true, lacks: ofMerchants },
  { isMerchant: false, isTopLevel: false, lacks: [...ofMerchants, ...ofTheTop, '售后工单'] },
])('with every right, merchant $isMerchant at the top $isTopLevel lacks $lacks', ({ lacks, ...organization }) => {
  const offered = entriesFor({ ...organization, holds: () => true }, all)
  const missing = all.filter((entry) => !offered.includes(entry)).map(({ text }) => text)
  expect(new Set(missing)).toEqual(new Set(lacks))
})
