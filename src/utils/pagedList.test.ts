// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { RequestError } from './errors'
import { usePagedList } from './pagedList'
import type { ApiResponse, PageResult } from './records'

/** A list with pages of two over a server that reads its rows, and answers, only when told to. */
function listOver(text: string, keepsRepeats = false) {
  // `asked` keeps the page numbers in the order of the calls, so a page asked for twice shows up
  // twice.
  const server = { rows: [...text], asked: [] as number[] }
  const waiting: { answer(): void; fail(): void; refuse(): void }[] = []
  const list = usePagedList(
    ({ pageNum, pageSize }) =>
      new Promise<ApiResponse<PageResult<string>>>((resolve, reject) => {
        server.asked.push(pageNum)
        waiting.push({
          answer() {
            const total = server.rows.length
            const records = server.rows.slice((pageNum - 1) * pageSize, pageNum * pageSize)
            resolve({ code: 200, message: '', data: { records, total, pages: Math.ceil(total / pageSize) } })
          },
          fail: () => reject(new RequestError('后端接口连接异常')),
          refuse: () => resolve({ code: 406, message: '' }),
        })
      }),
    { key: (row) => row.toLowerCase(), pageSize: 2, keepsRepeats },
  )
  /** Ends the newest call that waits. */
  async function end(how: 'answer' | 'fail' | 'refuse' = 'answer') {
    // Taking the newest leaves an older call waiting, which a second `end` can finish later:
    // replies thus arrive out of order.
    waiting.pop()?.[how]()
    // The timer fires after the promise callbacks that are due, so the list has dealt with the
    // reply by then.
    await new Promise((resolve) => setTimeout(resolve))
  }
  async function loadAll() {
    // `loadMore` stands first so that its call is waiting when `end` looks for one. While page 1
    // is still awaited it does nothing, and `end` answers page 1.
    while (list.status !== 'nomore') await Promise.all([list.loadMore(), end()])
  }
  const remove = (row: string) => {
    server.rows = server.rows.filter((each) => each !== row)
    list.update(row, () => undefined)
  }
  return { list, server, end, loadAll, remove, shown: () => `${list.rows.join('')} ${list.status}` }
}

test.each([
  ['', [1]],
  ['a', [1]],
  ['abcd', [1, 2]],
  ['abcde', [1, 2, 3]],
])('"%s" ends after the pages %j', async (rows, pages) => {
  const { list, server, loadAll, shown } = listOver(rows)
  await loadAll()
  // One call too many: at "nomore" it must ask for nothing.
  await list.loadMore()
  expect([shown(), list.total, server.asked]).toEqual([`${rows} nomore`, rows.length, pages])
})

test.each(['fail', 'refuse'] as const)('page 2 may %s: the rows stay, and it is asked for again', async (how) => {
  const { list, server, end, loadAll, shown } = listOver('abcde')
  await end()
  // The second `loadMore` finds a call under way and returns, so the two 2s in `asked` are this
  // call and the later retry.
  await Promise.all([list.loadMore(), list.loadMore(), end(how)])
  expect(shown()).toBe('ab failed')
  await loadAll()
  expect([shown(), server.asked]).toEqual(['abcde nomore', [1, 2, 2, 3]])
})

test.each(['answer', 'fail'] as const)('the call of an earlier query may %s late and changes nothing', async (how) => {
  const { list, server, end, shown } = listOver('xy')
  void list.reload()
  await end()
  // Changed so that the late reply would show "ab" if it still counted.
  server.rows = [...'abc']
  await end(how)
  expect(shown()).toBe('xy nomore')
})

test('a failed new query shows none of the old rows, and starts again at page 1', async () => {
  const { list, server, end, loadAll, shown } = listOver('abc')
  await loadAll()
  server.rows = [...'xyz']
  await Promise.all([list.reload(), end('fail')])
  expect(shown()).toBe(' failed')
  await loadAll()
  expect(shown()).toBe('xyz nomore')
})

test('a refresh keeps the rows when it fails, and leaves further pages open when it succeeds', async () => {
  const { list, server, end, loadAll, shown } = listOver('abc')
  await loadAll()
  server.rows = [...'xabc']
  const [failed] = await Promise.all([list.refresh(), end('fail')])
  expect([failed, shown()]).toEqual([false, 'abc nomore'])
  const [succeeded] = await Promise.all([list.refresh(), end()])
  // Page 1 of "xabc" replaces all three rows; "b" and "c" would come with page 2.
  expect([succeeded, shown()]).toEqual([true, 'xa loadmore'])
})

test('after a failed refresh of an empty list, another try asks for page 1', async () => {
  const { list, server, end, loadAll, shown } = listOver('')
  await end()
  server.rows = ['a']
  // The empty first page had moved the offset to 2. The failure sets it back to 0, or the next try
  // would ask for page 2.
  await Promise.all([list.refresh(), end('fail')])
  expect(shown()).toBe(' failed')
  await loadAll()
  expect(shown()).toBe('a nomore')
})

test.each([
  ['answer', 'xa loadmore', 'xabcde nomore'],
  ['fail', 'ab loadmore', 'abcde nomore'],
] as const)('a refresh that overtakes the next page may %s', async (how, afterwards, atLast) => {
  const { list, server, end, loadAll, shown } = listOver('abcde')
  await end()
  void list.loadMore()
  server.rows.unshift('x')
  await Promise.all([list.refresh(), end(how)])
  // Ends the overtaken call for page 2, whose reply no longer counts.
  await end()
  expect([shown(), list.busy]).toEqual([afterwards, false])
  // After the failed refresh, page 2 of "xabcde" is "bc": "b" is listed already and dropped, and
  // "x" stays unseen.
  await loadAll()
  expect(shown()).toBe(atLast)
})

test('a changed row stays in its place, and paging goes on where it was', async () => {
  const { list, server, end, loadAll, shown } = listOver('abcd')
  await end()
  list.update('a', (row) => row.toUpperCase())
  // An unknown key must not move the offset, or page 1 would be asked for again.
  list.update('unknown', () => undefined)
  await loadAll()
  expect([shown(), server.asked]).toEqual(['Abcd nomore', [1, 2]])
})

test.each([
  ['a', 'bcdef'],
  ['ab', 'cdef'],
])('after "%s" is removed, no row of the next page is missed', async (removed, rest) => {
  const { list, end, loadAll, remove, shown } = listOver('abcdef')
  await end()
  // Each removal takes one off the offset of 2. At 1, page 1 is asked for again and its "b"
  // dropped as listed; at 0, the list starts anew.
  for (const row of removed) remove(row)
  expect(list.total).toBe(rest.length)
  await loadAll()
  expect(shown()).toBe(`${rest} nomore`)
})

test('nor when it is removed while the next page is on its way', async () => {
  const { list, end, loadAll, remove, shown } = listOver('abcdef')
  await end()
  void list.loadMore()
  // The waiting page 2 would now be "de", and "c" would be missed; so its reply is ignored and
  // page 1 is asked for again.
  remove('a')
  await end()
  await loadAll()
  expect(shown()).toBe('bcdef nomore')
})

test.each([
  [false, 'aAbBc'],
  [true, 'aAbBac'],
])('with keepsRepeats %s, rows of one key give %s, each told apart', async (keepsRepeats, rows) => {
  const { list, end, loadAll } = listOver('aAbBac', keepsRepeats)
  await end()
  await loadAll()
  // Only keys of earlier pages count: "a" and "A" share page 1 and both stay, while the "a" of
  // page 3 is dropped unless repeats are kept.
  expect(list.rows.join('')).toBe(rows)
  expect(new Set(list.rows.map(list.keyOf)).size).toBe(rows.length)
})

test('a list that keeps repeats gains none by a removal', async () => {
  const { end, loadAll, remove, shown } = listOver('abcde', true)
  await end()
  // The offset is now 1, so the first row of the repeated page 1, "b", is cut off by its position
  // and not by its key.
  remove('a')
  await loadAll()
  expect(shown()).toBe('bcde nomore')
})

test('without a count of pages, a list ends with the first page that adds nothing', async () => {
  // The reply claims a single page throughout, which `untilEmpty` disregards. The short second
  // page doesn't end the list; the third does, as its "c" is listed already.
  const pages = [['a', 'b'], ['c'], ['c']]
  const list = usePagedList(
    async ({ pageNum }) => ({ code: 200, message: '', data: { records: pages[pageNum - 1], pages: 1 } }),
    { key: (row) => row, pageSize: 2, untilEmpty: true, immediate: false },
  )
  const states = []
  // The methods are called without their list, which works because they don't use `this`.
  for (const load of [list.reload, list.loadMore, list.loadMore]) {
    await load()
    states.push(`${list.rows.join('')} ${list.status}`)
  }
  expect(states).toEqual(['ab loadmore', 'abc loadmore', 'abc nomore'])
})
