/*
 * Checks how toggling a child or a menu changes the stored ids. A parent's id is stored once one
 * child is chosen, which doesn't yet make it complete.
 */
import { expect, test } from 'vitest'
import { checkedNum, idsWithin, isComplete, toggleChild, toggleMenu } from './menus'

const [a, b, c] = [{ id: 11 }, { id: 12 }, { id: 13 }]
const orders = { id: 10, children: [a, b, c] }
const service = { id: 20, children: null }
const tree = [orders, service]

// Behind the ids stand the chosen children of `orders`, whether `orders` is complete, and whether
// the tree is. A filled `orders` without 20 gives 3, true, false.
test.each([
  ['one of three stores the parent, unticked', toggleChild([20], orders, b), [10, 12, 20], 1, false, false],
  ['the last child off takes the parent along', toggleChild(['10', '12', 20], orders, b), [20], 0, false, false],
  ['the last child on completes all', toggleChild([10, 11, 12, 20], orders, c), [10, 11, 12, 13, 20], 3, true, true],
  ['a half-chosen menu is filled, no id twice', toggleMenu([10, '11'], orders), [10, 11, 12, 13], 3, true, false],
  ['a whole menu is emptied', toggleMenu([10, 11, 12, 13, 20], orders), [20], 0, false, false],
  [
    'a menu without children is its own id',
    toggleMenu([10, 11, 12, 13, 20], service),
    [10, 11, 12, 13],
    3,
    true,
    false,
  ],
])('%s', (_, ids, stored, count, isTicked, isAll) => {
  // Evens out texts and order; sorting as text works because these ids all have two digits.
  expect(ids.map(Number).toSorted()).toEqual(stored)
  expect([checkedNum(orders, ids), isComplete([orders], ids), isComplete(tree, ids)]).toEqual([count, isTicked, isAll])
})

test("a role's ids that the tree no longer has are dropped", () => {
  expect(idsWithin(tree, [20, 99, '12', 10])).toEqual([10, 12, 20])
})
