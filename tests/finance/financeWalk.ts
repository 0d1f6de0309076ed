/*
 * Steps shared by walks through the finance pages: reading an amount out of text, confirming a
 * code, and picking a span of days.
 */
import { type App, expect } from '../walk'

export const FINANCE = '/pages/cashPage/cashPage'

/**
 * "共1,234.50元" gives 1234.5; text without an amount to two decimals gives NaN.
 */
export const yuanIn = (text: string) => Number(/[\d,]+\.\d\d/.exec(text)?.[0].replaceAll(',', ''))

export async function enterCode(app: App, code = '1234') {
  await expect(app.dialog).toContainText('系统已发送验证码')
  await app.field('请输入验证码').fill(code)
  await app.answer('确定')
}

/** In the open calendar, from the first of an earlier month to today. */
export async function pickDaysSince(app: App, monthsAgo: number) {
  const days = app.dialog.locator('.van-calendar__day:not(.van-calendar__day--disabled)')
  async function turn(to: string) {
    for (let month = 0; month < monthsAgo; month++) await app.answer(to)
  }
  await turn('上个月')
  await days.first().click()
  await turn('下个月')
  await days.last().click()
  await app.answer('确定')
}
