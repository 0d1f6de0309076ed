/*
 * Runs the tree functions on one small tree, in which 1 holds 2 and 5, and 2 holds 3 and 4. The
 * cases go from ids to marks, tick and untick whole branches, and follow which rows are in sight
 * and what a search by name finds.
 */
import { expect, test } from 'vitest'
import type { OrganizationNode } from '@/api/organizations/organization'
import {
  getCheckedData,
  holdsAll,
  idsOf,
  keyOf,
  marksOf,
  matchingBranches,
  namedNodes,
  pathsTo,
  rowsOf,
  withBranches,
} from './tree'

const node = (organizationId: number, organizationName: string, ...children: OrganizationNode[]) => ({
  organizationId,
  organizationName,
  children: children.length > 0 ? children : null,
})
const tree = [node(1, '总部', node(2, '华东', node(3, '西湖A店'), node(4, '滨江店')), node(5, '机场店'))]

// The leaves decide: without 4, node 2 is only half, and so is 1, though the ids name both.
test.each<[string, (number | string)[], object, number[]]>([
  [
    'all leaves',
    [5, '4', 3],
    { 1: 'checked', 2: 'checked', 3: 'checked', 4: 'checked', 5: 'checked' },
    [1, 2, 3, 4, 5],
  ],
  ['all but one leaf', [1, 2, 3, 5], { 1: 'half', 2: 'half', 3: 'checked', 5: 'checked' }, [3, 5]],
  ['a parent alone, or an id without a node', [2, 9], {}, []],
])('the marks of %s', (_, given, marks, ids) => {
  expect(Object.fromEntries(marksOf(tree, given))).toEqual(marks)
  expect(getCheckedData(tree, given)).toEqual(ids)
})

// The last two columns are the results by marks and as given. The latter keep the order of
// insertion: 4 completes 2, and only then can 2 and 5 complete 1.
test.each<[string, number[], number[], boolean, number[], number[]]>([
  ['a half-ticked parent takes its branch', [3], [2], true, [2, 3, 4], [3, 2, 4]],
  ['the last leaf takes all above it', [3, 5], [4], true, [1, 2, 3, 4, 5], [3, 5, 4, 2, 1]],
  ['a leaf leaves with all above it', [1, 2, 3, 4, 5], [3], false, [4, 5], [4, 5]],
  ['a parent leaves with its branch', [1, 2, 3, 4, 5], [2], false, [5], [5]],
  ['ids without a mark stay only as given', [9, 2], [3], true, [3], [9, 2, 3]],
  ['several go at once, a parent and its own leaf among them', [1, 2, 3, 4, 5], [3, 2], false, [5], [5]],
])('%s', (_, ids, chosen, isTicked, byMarks, asGiven) => {
  // Bare nodes will do, since `withBranches` looks up by id what lies below them in the tree.
  const branches = chosen.map((id) => node(id, ''))
  expect(withBranches(tree, ids, branches, isTicked)).toEqual(byMarks)
  expect(withBranches(tree, ids, branches, isTicked, true)).toEqual(asGiven)
})

test('as given, a parent shows its own tick', () => {
  expect(Object.fromEntries(marksOf(tree, [2], true))).toEqual({ 1: 'half', 2: 'checked' })
})

// An id without a node opens nothing, so only the root shows. The way to 2 includes 2 itself,
// which brings its children into sight.
test.each([
  [[], [1]],
  [[9], [1]],
  [[5], [1, 2, 5]],
  [[2], [1, 2, 3, 4, 5]],
])('with the way to %j open, %j are in sight', (ids, shown) => {
  const open = new Set(pathsTo(tree, ids).map(keyOf))
  expect(rowsOf(tree, open).map((row) => row.node.organizationId)).toEqual(shown)
})

// A match keeps all below it, as 华东 does with 3 and 4; the nodes above it keep only the way down.
test.each([
  ['a店', [1, 2, 3]],
  ['华东', [1, 2, 3, 4]],
  ['', [1, 2, 3, 4, 5]],
  ['无', []],
])('a search for "%s" keeps %j', (text, ids) => expect(idsOf(matchingBranches(tree, text))).toEqual(ids))

// Surplus ids and ids as text do no harm, but finding nothing never counts as all.
test.each([
  ['', [1, 2, 3, 4, '5', 9], true],
  ['', [2, 3, 4, 5], false],
  ['a店', [3], true],
  ['无', [1, 2, 3, 4, 5], false],
])('of what "%s" finds, %j are all: %s', (text, ids, isAll) => {
  expect(holdsAll(namedNodes(tree, text), ids)).toBe(isAll)
})
