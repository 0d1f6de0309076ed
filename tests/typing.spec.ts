/*
 * Runs each row of the table above as one small story in a real field: the gestures are carried
 * out in order, then the field's value is compared with the text expected. Every entry becomes one
 * test on one page, and its cases follow each other in the same field. Keys and clipboard are used
 * in place of `fill`, because the fields rework their text as it comes in.
 */
import { expect, test } from './walk'

/** The text, and after how many characters of the field the hand begins, if not at the end. A paste can replace some. */
type Gesture =
  | ['type', text: string, after?: number]
  | ['paste', text: string, after?: number, until?: number]
  | ['erase', count: number, after?: number]
  | ['leave']

// Cleaned first, counted then: a paste loses no digit to its blanks, and a correction changes nothing that it doesn't touch.
const FIELDS: Record<string, { page: string; field: string; cases: [shown: string, ...Gesture[]][] }> = {
  'the number of a new account': {
    page: '/pages/manageAccount/detail/detail?type=add&organizationType=2&organizationId=2000',
    field: '请输入手机号',
    cases: [
      ['177 1234 5678', ['paste', '+86 177-1234-5678']],
      ['177 12', ['type', '１７７１２']],
      ['177 1290 5678', ['type', '17712345678'], ['erase', 2, 8], ['type', '90', 6]],
      ['177 1235 678', ['type', '17712345678'], ['erase', 1, 9]],
      ['177 1234 5678', ['type', '17712345678'], ['type', '9', 6]],
      ['177 1234 5678', ['type', '17712345678'], ['paste', '17712345678', 0, 13]],
    ],
  },
  'the barcode of new goods': {
    page: '/pages/modeling/createModel/createModel',
    field: '请输入商品条码',
    cases: [
      ['6901234567892', ['paste', '6 901234 567892']],
      ['6901234567892', ['paste', '690124567892'], ['type', '35', 5]],
    ],
  },
  'the phone of a work order': {
    page: '/pages/workOrder/createWorkOrder/createWorkOrder',
    field: '请输入手机号',
    cases: [
      ['13800138000', ['paste', '138 0013 8000']],
      ['13800138000', ['paste', '+86 138-0013-8000']],
    ],
  },
  'a capacity': {
    page: '/pages/gallery/gallery?section=校验',
    field: '容量',
    cases: [['2', ['type', '2.5'], ['leave']]],
  },
  'a name': {
    page: '/pages/gallery/gallery?section=表单',
    field: '请输入名称',
    cases: [
      ['Lin & Co ', ['type', 'Lin & Co ']],
      ['12345678901234567890', ['type', '1234567890123456789'], ['paste', '01 and more']],
      ['一二三四五六七八九十一二三四五六七八九', ['type', '一二三四五六七八九十一二三四五六七八九'], ['paste', '😀']],
    ],
  },
}

for (const [name, { page, field, cases }] of Object.entries(FIELDS))
  test(`${name} is typed, pasted and corrected`, async ({ app }) => {
    await app.startOn(page)
    // Some fields are known by their placeholder and others, such as the capacity, by their label.
    const input = app.field(field).or(app.screen.getByLabel(field, { exact: true }))
    for (const [shown, ...gestures] of cases) {
      // Empties what the case before has left, as the page is not opened anew.
      await input.fill('')
      for (const [gesture, given, after, until] of gestures) {
        // Positions count the characters shown, blanks included. In "177 1234 5678" one backspace
        // after 9 characters stands behind the second blank, and must take the 4 before it: "177
        // 1235 678".
        if (gesture === 'leave') await input.blur()
        else if (gesture === 'erase') await app.erase(input, given, after)
        else await app[gesture](input, given, after, until)
      }
      // Soft, so that one wrong case doesn't hide those after it; the gestures in the message tell
      // which it was.
      await expect.soft(input, JSON.stringify(gestures)).toHaveValue(shown)
    }
  })
