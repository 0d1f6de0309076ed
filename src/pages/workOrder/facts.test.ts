/*
 * Pins how loosely typed codes are read: numbers and numeric texts count alike, and missing values
 * fall back without matching a real code. The cases cover the fault's name, the actions offered
 * for a status, and whether a balance meets what is still due.
 */
import { expect, test } from 'vitest'
import type { WorkOrder } from '@/api/workOrders/workOrder'
import { actionsOf, amountDue, covers, faultLabel } from './facts'

/**
 * One child has the same value as its parent, so a path of 16 alone shows that the top isn't
 * looked up again among the children.
 */
const tree = [
  {
    value: 16,
    label: '冷柜故障',
    children: [
      { value: '161', label: '不制冷' },
      { value: 16, label: '其他' },
    ],
  },
]

test.each([
  [['16'], '冷柜故障'],
  [[16, 161], '冷柜故障/不制冷'],
  [[16, 999, '161'], '冷柜故障/不制冷'],
  [[16, 161, 1611], '冷柜故障'],
  [[17, 161], ''],
  [null, ''],
])('the fault %j is called "%s"', (path, label) => expect(faultLabel(tree, path)).toBe(label))

// The names are joined in the order of the keys in actionsOf, so reordering those breaks these
// cases. A null status must not pass for "submitted", which is 0.
test.each<[Partial<WorkOrder>, string]>([
  [{ statusToMerchant: '0' }, 'cancel'],
  [{ statusToMerchant: null }, ''],
  [{ statusToMerchant: 2, faultPartsStatus: 1, payStatus: 2 }, 'pay return check'],
  [{ statusToMerchant: 3, payStatus: '4', settlementType: 2 }, 'pay'],
  [{ statusToMerchant: 3, payStatus: 2, settlementType: '1' }, ''],
  [{ statusToMerchant: 5, payStatus: 3 }, 'resubmit'],
])('%j offers "%s"', (order, offered) => {
  const actions = Object.entries(actionsOf({ id: 1, ...order })).filter(([, isOffered]) => isOffered)
  expect(actions.map(([name]) => name).join(' ')).toBe(offered)
})

// Plain subtraction makes 0.3 − 0.1 slightly less than 0.2, hence the rounding. As texts, "9"
// would rank above "100", so the balance has to be compared as a number.
test.each([
  ['100.10', 70.2, '29.90', 29.9, true],
  [30.01, null, 30, 30.01, false],
  [100, 0, '9', 100, false],
  [0.3, 0.1, null, 0.2, false],
])('of %s with %s paid, a balance of %s meets %d: %s', (cost, payedCost, balance, due, isEnough) => {
  const amount = amountDue({ id: 1, cost, payedCost })
  expect([amount, covers({ orgAccountType: 'alipay', balance }, amount)]).toEqual([due, isEnough])
})
