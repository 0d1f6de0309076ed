import { expectTypeOf, test } from 'vitest'
import type { openPage, pickFrom } from './moves'

// The type check is what runs these: a line that is no longer refused fails it.
test('a page is opened with just what it takes', () => {
  const DETAIL = '/pages/containerDetail/containerDetail'
  expectTypeOf((open: typeof openPage, pick: typeof pickFrom) => {
    const misspelt = { id: 7, machinecode: '001' }
    open(DETAIL, { id: 7, machineCode: null })
    // @ts-expect-error a list would arrive as its last item
    open(DETAIL, { id: [1, 2, 3] })
    // @ts-expect-error false would arrive as a text, which is true
    open(DETAIL, { id: 7, doorNum: false })
    // @ts-expect-error the page doesn't take that name
    open(DETAIL, misspelt)
    // @ts-expect-error it needs its id
    open(DETAIL)
    // @ts-expect-error it takes no query at all
    open('/pages/my/aboutUs/aboutUs', { id: 7 })
    // @ts-expect-error it needs its data
    open('/pages/activityWebview/activityWebview', { url: '', title: '' })
    // @ts-expect-error it is no picker
    pick(DETAIL, { id: 7 })
    return pick('/pages/gallery/gallery')
  }).returns.resolves.toEqualTypeOf<string | undefined>()
})
