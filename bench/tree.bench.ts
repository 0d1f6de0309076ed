/*
 * Compares the cost of one tick in a tree of 2,000 organizations with one in a tree of 50. The
 * route answers with whatever tree holds at that moment, so costAmong must swap it before it opens
 * the page that asks for it.
 */
import { openAccounts } from '../tests/accounts/accountWalk'
import { expect, test } from '../tests/walk'
import { costOfTicks, reportGrowth, watchWork } from './figures'

/** A root, and regions of nine merchants each. */
function treeOf(size: number) {
  const node = (organizationId: number) => ({
    organizationId,
    organizationName: `第${organizationId}家`,
    organizationLevel: 2,
  })
  // Ids run on without gaps: region 0 is 1 with children 2 to 10, region 1 is 11 with 12 to 20. A
  // size that isn't a multiple of ten is rounded down.
  const regions = Array.from({ length: size / 10 }, (_, region) => ({
    ...node(region * 10 + 1),
    children: Array.from({ length: 9 }, (_, index) => node(region * 10 + index + 2)),
  }))
  return { ...node(0), children: regions }
}

test('one tick in a tree of 2,000 organizations', async ({ app, page }) => {
  let tree = treeOf(0)
  await page.route(/getOrgTreeNew/, (route) => route.fulfill({ json: { code: 200, data: tree } }))
  await openAccounts(app, 2, '云栖智售总部')
  await app.go(/^郑雅/, '账号信息')
  const workSoFar = await watchWork(page)

  /** With all the others ticked and every branch open: the tick then changes the most, among the most rows. */
  async function costAmong(size: number) {
    tree = treeOf(size)
    await app.go('修改组织', '添加组织')
    await app.tick('全选')
    // Every name ends in this character, so the search matches the whole tree.
    await app.search('家')
    await app.tap('清除')
    await expect(app.checkbox('第2家')).toBeChecked()
    const cost = await costOfTicks(app.checkbox('第2家'), workSoFar)
    await page.goBack()
    return cost
  }

  await reportGrowth('One tick in a tree of 2,000, as a multiple of one in a tree of 50', costAmong, [50, 2000], 2)
})
