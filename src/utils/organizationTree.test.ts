/*
 * Builds the tree from five flat rows and compares only the names at its leaves, nested by
 * company, level and type.
 */
import { expect, test } from 'vitest'
import { dealwithOrgList } from './organizationTree'

test('companies ascend by id, and an organization of a later page joins its group', () => {
  const rows = [
    [12, 2, 2, 'a'],
    [7, 1, 1, 'b'],
    [12, 1, 1, 'c'],
    [12, 2, 1, 'd'],
    [12, 2, 2, 'e'],
  ] as const
  const tree = dealwithOrgList(
    rows.map(([companyId, organizationLevel, organizationType, organizationName], organizationId) => ({
      companyId,
      companyName: '',
      organizationId,
      organizationLevel,
      organizationType,
      organizationName,
    })),
  )
  const names = tree.map((company) =>
    company.children.map((level) => level.children.map((type) => type.children.map((each) => each.organizationName))),
  )
  // "e" joins "a" although other rows lie between, and level 2 stays before level 1.
  expect(names).toEqual([[[['b']]], [[['a', 'e'], ['d']], [['c']]]])
})
