/*
 * Pins which buttons `actionsOf` offers and in which order, by joining its result into one string.
 * Each row of the table overrides parts of one usual situation, in which a new complaint is
 * handled by a user with all rights.
 */
import { describe, expect, test } from 'vitest'
import { ALL_RIGHTS, type PermissionKey, permissionTable } from '@/utils/permissionTable'
import { actionsOf, type Situation } from './actionBar'

describe('the action bar', () => {
  // The adjustment count is 0, so amending is offered here on the strength of `ALL_RIGHTS` alone.
  const usual: Situation = {
    family: 'complaint',
    order: { complaintStatus: 'TODO', allowOrderAdjustCount: 0 },
    permissions: [ALL_RIGHTS],
    isClosable: true,
    consumer: {},
    knowsComplaints: true,
    knowsGoods: true,
  }
  // Replaces the permissions outright, so `ALL_RIGHTS` is gone and the count of amendments left
  // begins to matter.
  const only = (...keys: PermissionKey[]) => ({ permissions: keys.map((key) => permissionTable[key]) })
  const abnormal = (anomalyStatus: string, complaintStatus: string | null = 'NONE') =>
    ({ family: 'abnormal', order: { anomalyStatus, complaintStatus } }) as const

  // The merge is shallow: a row's `order` replaces the usual one whole, and a count it doesn't
  // name is then undefined. "One left" has the count as the text '1', which must be read as a
  // number. "But not alone" holds rights for the sale family while the order is a complaint, so
  // finishing would be the sole button and the bar stays empty.
  test.each<[string, Partial<Situation>, string]>([
    ['a new complaint', {}, 'close suspend finish reject amend'],
    ['a suspended one', { order: { complaintStatus: 'PROCESSING' } }, 'close finish reject amend'],
    ['a finished one', { order: { complaintStatus: 'DONE' } }, 'close'],
    ['under review', { family: 'sale', order: { complaintStatus: 'AUDITING' } }, ''],
    ['finishing comes with any other button', only('order_complaint_unable'), 'suspend finish'],
    ['but not alone', only('order_sale_close', 'order_sale_adjust'), ''],
    ['a plain sale', { family: 'sale', order: { complaintStatus: 'NONE' }, isClosable: false }, 'amend'],
    [
      'a sale with a complaint',
      { family: 'sale', order: { complaintStatus: 'HANDING' } },
      'close suspend reject amend',
    ],
    ['a closed account', { consumer: { status: 'UN_NORMAL' } }, 'suspend finish reject'],
    ['no amendment left', { family: 'sale', ...only('order_sale_adjust') }, ''],
    ['one left', { family: 'sale', order: { allowOrderAdjustCount: '1' }, ...only('order_sale_adjust') }, 'amend'],
    ['a new anomaly', abnormal('TODO', 'TODO'), 'close suspend amend'],
    ['its own right to suspend', { ...abnormal('TODO'), ...only('order_abnormal_unable') }, 'suspend'],
    ['a suspended anomaly', abnormal('HANDING'), 'close amend'],
    ['a handled one', abnormal('DONE'), 'close'],
    ['an anomaly without a complaint state', abnormal('TODO', null), 'close'],
    ['the consumer is unknown', { consumer: undefined }, 'suspend finish reject'],
    ['the complaints are unknown', { knowsComplaints: false }, 'close finish'],
    ['the goods are unknown', { knowsGoods: false }, 'close suspend finish reject'],
  ])('%s', (_, situation, actions) => expect(actionsOf({ ...usual, ...situation }).join(' ')).toBe(actions))
})
