import { type App, expect } from '../walk'

export const cards = (app: App) => app.panel.getByRole('button', { name: /QM\d{7}/ })
export const card = (app: App, code: string) => cards(app).filter({ hasText: code })
export const keyword = (app: App) => app.panel.getByPlaceholder('货柜编码/货柜名称')

export async function search(app: App, text: string) {
  await keyword(app).fill(text)
  await app.tap('搜索')
}

export const openCabinets = (app: App, digit: number, organization?: string) =>
  app.startOn('/pages/container/container', digit, organization)

export const DETAIL = '/pages/containerDetail/containerDetail'

export async function startOnDetail(app: App, machineId: number, digit = 1, organization?: string) {
  const machineCode = `QM${String(machineId).padStart(7, '0')}`
  await app.startOn(`${DETAIL}?id=${machineId}&machineCode=${machineCode}`, digit, organization)
  await expect(app.button('在售商品')).toBeVisible()
}

export const region = (app: App, name: string) => app.screen.getByRole('region', { name, exact: true })

export async function openDetail(app: App, code: string) {
  await search(app, code)
  await card(app, code).click()
  await expect(region(app, '货柜操作')).toBeVisible()
}
