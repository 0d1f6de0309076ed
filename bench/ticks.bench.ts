/*
 * Compares the cost of one tick in a list of 2,000 groups with one in a list of 20. The routed
 * answer takes its length from the search text, so costAmong sets the size by typing it, ticks all
 * rows and then has the ticks on one row measured.
 */
import { card, openCabinets } from '../tests/cabinets/cabinetWalk'
import { expect, test } from '../tests/walk'
import { costOfTicks, reportGrowth, watchWork } from './figures'

test('one tick among 2,000 rows', async ({ app, page }) => {
  // The search text says how many groups there are.
  await page.route(/getMachineGroupPageByMachineId/, (route) => {
    // An empty or absent search text gives 0 and thus an empty list; "20" gives 20 records on a
    // single page.
    const total = Number(new URL(route.request().url()).searchParams.get('groupName'))
    const records = Array.from({ length: total }, (_, index) => ({ groupId: index, groupName: `共${total}条之一` }))
    return route.fulfill({ json: { code: 200, data: { records, total, pages: 1 } } })
  })
  await openCabinets(app, 1)
  await card(app, 'QM2000001').click()
  const workSoFar = await watchWork(page)

  /** With all the others ticked, which is when "全选" has most to look at. */
  async function costAmong(size: number) {
    await app.tap('编辑线路分组')
    await app.field('线路分组名称').fill(String(size))
    await app.tap('搜索')
    const row = app.screen.getByRole('checkbox', { name: `共${size}条之一` }).first()
    await row.waitFor()
    await app.screen.getByRole('checkbox', { name: '全选' }).click()
    await expect(row).toBeChecked()
    const cost = await costOfTicks(row, workSoFar)
    // Leaves the editor, so that the next size can open it from the same page.
    await page.goBack()
    return cost
  }

  await reportGrowth('One tick among 2,000 rows, as a multiple of one among 20', costAmong, [20, 2000], 1.2)
})
