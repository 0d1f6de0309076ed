import { type App, expect } from '../walk'

/** The first door of the cabinet whose code ends in this number. */
export const shelvesOf = (nth: number, doors = 1) =>
  `/pages/goodsShelves/goodsShelves?machineId=${2000000 + nth}&machineCode=QM${2000000 + nth}&doorNum=DEFAULT_DOOR&merchantId=2000&doors=${doors}`

export const line = (app: App, text: string) => app.dialog.getByRole('listitem').filter({ hasText: text })

/** Long lists draw only the rows in sight, so a goods is searched for before it is ticked. */
export async function findAndTick(app: App, placeholder: string, name: string) {
  await app.field(placeholder).fill(name)
  await app.field(placeholder).press('Enter')
  await expect(app.screen.locator('.qmv-goods-row')).toHaveCount(1)
  await app.block(name).getByRole('heading').click()
  await expect(app.block(name).getByRole('checkbox')).toBeChecked()
}

/** On the page that lists the libraries. */
export async function pickLibrary(app: App, name: string) {
  await app.expectTitle('切换商品库')
  await app.block(name).getByRole('radio').click()
  await app.tap('确认')
}
