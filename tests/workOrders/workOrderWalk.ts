import { type App, expect } from '../walk'

export const LIST = '/pages/workOrder/workOrder'

export const cards = (app: App) => app.screen.getByRole('button').filter({ hasText: '工单编号' })

/** Starts on the list of one cabinet's work orders, and opens the first. */
export async function openWorkOrder(app: App, machineCode: string) {
  await app.startOn(`${LIST}?from=machine&machineCode=${machineCode}`, 4)
  await cards(app).first().click()
  await expect(app.infoRow('故障货柜')).toContainText(machineCode)
}
