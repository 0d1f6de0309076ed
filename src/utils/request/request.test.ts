// @vitest-environment happy-dom
import { showToast } from 'vant'
import { describe, expect, test, vi } from 'vitest'
import { app } from '../address'
import { uploadAlisLog } from '../api/aliYunLog'
import { CallDropped, CallRepeated, onRefusal, Refusal, UnknownOutcome } from '../errors'
import { $showModal, confirmWrite, overlays, prompts, tellUncaught } from '../feedback'
import * as storage from '../storageUtil'
import { read, write } from '.'
import { host, raiseSessionNumber } from './session'
import { call, outcome, questions, type Sent, sent, settle, workIn } from './testing'

vi.mock('vant', () => ({ showToast: vi.fn() }))
// Only `send` is replaced. `NoReply` must remain the real class, since the code under test
// recognises a lost reply by `instanceof`.
vi.mock('@/platform/http', async (original) => ({ ...(await original()), send: vi.fn() }))
vi.mock('../api/aliYunLog', async (original) => ({ ...(await original()), uploadAlisLog: vi.fn() }))

const toasts = () => vi.mocked(showToast).mock.calls.map(([options]) => (options as { message: string }).message)

describe('a reply', () => {
  test.each([
    ['without a code', { data: 1 }, { code: 200, data: 1 }, []],
    ['with code 0', { code: 0, data: 1 }, { code: 200, data: 1 }, []],
    ['201 without data', { code: 201, message: '无' }, { code: 201, message: '无' }, []],
    ['59998 to a merchant', { code: 59998, message: '未备案' }, { code: 59998 }, ['未备案']],
  ])('%s resolves', async (_, body, expected, shown) => {
    // Kept as a promise and not awaited yet: it can't settle before the reply is given below.
    const reply = read(app`/x`)
    await call(0).answer(body)
    expect(await reply).toMatchObject(expected)
    expect(toasts()).toEqual(shown)
    // A success is logged only for the listed endpoints, and 201 and 59998 return before the code
    // that logs refusals.
    expect(uploadAlisLog).not.toHaveBeenCalled()
  })

  test('59998 to an organization resolves in silence', async () => {
    // `outcomeOf` compares the organization's type through `Number`, so it may be text.
    workIn('1')
    const reply = read(app`/x`)
    await call(0).answer({ code: 59998, message: '未备案' })
    expect(await reply).toEqual({ code: 59998, message: '未备案' })
    expect(toasts()).toEqual([])
  })

  // The last column is the log level. Refusals inside a successful HTTP reply are logged, 500 as
  // `Fatal` and the others as `Error`; whatever goes through `httpFailure` is not logged, hence
  // `undefined`. The first row is refused only because it carries data: a 201 without any
  // resolves.
  test.each([
    [200, { code: 201, message: '重复', data: 1 }, '重复', 'Error'],
    [200, { code: 403, message: 'denied' }, '当前操作没有权限', 'Error'],
    [200, { code: 4711 }, '系统未知错误,请反馈给管理员', 'Error'],
    [200, { code: 500, message: '出错了' }, '出错了', 'Fatal'],
    [400, { code: 201, message: '密码错误' }, '密码错误', undefined],
    [400, { code: 201, message: 'Load balancer does not have available server' }, '负载失败，未发现服务', undefined],
    [500, { code: 500, message: 'stack trace' }, '服务不可用，请稍后重试', undefined],
    [404, { message: 'No message available' }, '系统接口404异常', undefined],
    [200, '', '系统接口200异常', undefined],
    [502, '<html>Bad Gateway</html>', '系统接口502异常', undefined],
    [200, '<html>Please sign in to this Wi-Fi</html>', '系统接口200异常', undefined],
  ])('%i %j is told as "%s" and rejects', async (status, body, text, level) => {
    const failure = outcome(read(app`/x`))
    await call(0).answer(body, status)
    // `Object` wraps a body that is plain text, so reading its code gives `undefined` and the row
    // expects an error without one.
    expect(await failure).toMatchObject({ msg: text, status, code: Object(body).code })
    expect(toasts()).toEqual([text])
    expect(vi.mocked(uploadAlisLog).mock.calls[0]?.[0]).toBe(level)
  })

  test.each([
    [false, '后端接口连接异常'],
    [true, '系统接口请求超时'],
  ])('that never comes (timed out: %s) is told as "%s"', async (timedOut, text) => {
    // A read has no `doubtScreen`, so a lost reply is an ordinary failure here and no question
    // about an unknown outcome appears.
    const failure = outcome(read(app`/x`))
    await call(0).drop(timedOut)
    expect(await failure).toMatchObject({ msg: text })
    expect(toasts()).toEqual([text])
  })

  test('to a goods call keeps its own msg and data', async () => {
    const failure = outcome(write(app`/onLineSkuApp/onLineSkuChangeApp`))
    await call(0).answer({ code: 4001, message: '上架失败', msg: '2门容量不足', data: [7] })
    // The error carries the body's `msg`, whereas the toast is made from `message`, here 上架失败.
    expect(await failure).toMatchObject({ code: 4001, msg: '2门容量不足', data: [7] })
  })

  test('406 asks once to log in anew', async () => {
    host.leaveSession = vi.fn()
    // Both calls have to be under way before either is answered, or there would be no second 406
    // to ask about.
    const replies = Promise.all([read(app`/a`), read(app`/b`)])
    await Promise.all(sent.map((each) => each.answer({ code: 406 })))
    expect(await replies).toMatchObject([{ code: 406 }, { code: 406 }])
    expect(questions()).toEqual(['权限变更，请重新登录！'])
    prompts[0]?.confirm()
    await settle()
    expect(host.leaveSession).toHaveBeenCalledOnce()
  })

  test('406 in an HTTP failure also drops the calls under way', async () => {
    const [first, second] = [read(app`/a`), outcome(read(app`/b`))]
    // The order matters: this reply raises the session number, and the second call, though
    // answered with success, then finds that its own number is old. Answered first, it would have
    // resolved.
    await call(0).answer({ code: 406 }, 403)
    await call(1).answer({ data: 1 })
    expect(await first).toMatchObject({ code: 406 })
    expect(await second).toBeInstanceOf(CallDropped)
    expect(questions()).toEqual(['权限变更'])
  })

  test('to a call of an earlier session changes and says nothing', async () => {
    const failure = outcome(read(app`/x`))
    // Raised after the call was sent. `perform` compares the numbers before `outcomeOf` sees the
    // 403, so no toast comes up.
    raiseSessionNumber()
    await call(0).answer({ code: 403 })
    expect(await failure).toBeInstanceOf(CallDropped)
    expect(toasts()).toEqual([])
  })
})

describe('equal calls', () => {
  test('that read within a second are one call, with an answer for each; a later one waits for none that hangs', async () => {
    // Only `setTimeout` is faked.
    vi.useFakeTimers({ toFake: ['setTimeout'] })
    const replies = Promise.all([read(app`/x`), read(app`/x`)])
    // After this the first call is still unanswered but no longer joinable, so the next read sends
    // a second one.
    vi.advanceTimersByTime(1000)
    const later = read(app`/x`)
    await call(1).answer({ data: [2] })
    expect(await later).toMatchObject({ data: [2] })

    await call(0).answer({ data: [1] })
    const [first, second] = await replies
    expect(sent).toHaveLength(2)
    expect(first).toMatchObject({ data: [1] })
    expect(second).toEqual(first)
    // Each caller gets a deep copy, so one that changes its answer doesn't change the other's.
    expect(second.data).not.toBe(first.data)
  })

  test('that read are two calls if a write was sent between them', async () => {
    // All three start in the same tick. The write empties the map of joinable reads before its
    // first `await`, so the last read finds nothing to join. Each call is answered with its own
    // index, which shows who got which reply.
    const replies = Promise.all([read(app`/x`), write(app`/change`), read(app`/x`)])
    await Promise.all(sent.map((each, data) => each.answer({ data })))
    expect(await replies).toMatchObject([{ data: 0 }, { data: 1 }, { data: 2 }])
  })

  test('that write make one record, and can be repeated once answered', async () => {
    const submit = () => outcome(write(app`/x`, { body: { id: 1 } }))
    const [first, second] = [submit(), submit()]
    // The second finds the key of the first among the writes under way and is refused without
    // being sent.
    expect(await second).toBeInstanceOf(CallDropped)
    // Even a failed write frees its key as it settles, and this path isn't guarded, so the third
    // attempt goes out at once.
    await call(0).answer({ code: 500 })
    await first
    const third = submit()
    await call(1).answer({})
    expect(await third).toMatchObject({ code: 200 })
  })

  test('that submit a stock-taking are refused for half a second, even once answered', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout'] })
    const submit = () => outcome(write(app`/inventoryApp/uploadInventoryPictures`, { body: {} }))
    void submit()
    await call(0).answer({})
    // The first write has settled and left `writes`; what refuses this one is its key in
    // `justSubmitted`, which only the timer removes.
    expect(await submit()).toBeInstanceOf(CallRepeated)
    vi.advanceTimersByTime(500)
    void submit()
    await call(1).answer({})
  })
})

describe('calls from a page', () => {
  // The part of a sender that the calls use: `awaited` holds the functions that give up its
  // readings, `doubted` the writes whose outcome is unknown.
  const newPage = () => ({ awaited: new Set<() => void>(), doubted: new Set<string>() })

  test('that is left are given up at once, and their failure is no news any more', async () => {
    const [left, open] = [newPage(), newPage()]
    host.senders = () => [left]
    const [first, shared] = [outcome(read(app`/a`)), outcome(read(app`/b`))]
    // Senders are looked up as a call starts, so swapping them here puts the next read on the
    // other page and leaves the first two where they were.
    host.senders = () => [open]
    const other = read(app`/b`)
    // For `/a` the count of callers falls from 1 to 0, so its later failure is dropped without a
    // toast. For `/b` it falls from 2 to 1, and the open page still gets its 7.
    for (const giveUp of left.awaited) giveUp()
    expect(await Promise.all([first, shared])).toEqual([expect.any(CallDropped), expect.any(CallDropped)])
    expect(overlays).toHaveLength(1)
    await call(0).drop()
    await call(1).answer({ data: 7 })
    expect([(await other).data, toasts()]).toEqual([7, []])
  })

  test('that its sheet has given up are not taken from another page when it is left too', async () => {
    const [sheet, left, open] = [newPage(), newPage(), newPage()]
    host.senders = () => [sheet, left]
    void outcome(read(app`/a`))
    host.senders = () => [open]
    const other = outcome(read(app`/a`))
    // Sheet and page hold the same function. Its first run removes it from both sets, so the
    // second set is empty when its turn comes and the count falls from 2 to 1. Counted twice, it
    // would reach 0 and take the reading from the other page.
    for (const { awaited } of [sheet, left]) for (const giveUp of awaited) giveUp()
    await call(0).answer({ data: 7 })
    expect(await other).toMatchObject({ data: 7 })
  })

  test('ask before a write is repeated whose outcome is unknown, even with other data', async () => {
    const page = newPage()
    host.senders = () => [page]
    // Marks the write as doubted only once the inner function is called, that is, when the outcome
    // turns out unknown. The mark is made of method and address without the body, which is why
    // changed data doesn't get round it.
    host.prepareDoubt =
      (write = '') =>
      () =>
        void page.doubted.add(write)
    const submit = (name: string) => outcome(write(app`/x`, { body: { name } }))
    const lost = submit('a')
    await call(0).drop()
    prompts[0]?.cancel()
    expect(await lost).toBeInstanceOf(UnknownOutcome)

    void submit('b')
    await settle()
    // Still one call: the second write waits for the answer before it sends anything. Confirming
    // removes the mark and lets it go.
    expect([sent.length, questions()]).toEqual([1, ['上次提交的结果未知，可能已经成功。确定要再次提交吗？']])
    prompts[0]?.confirm()
    await settle()
    await call(1).answer({})
  })
})

test('the overlay stays until the last call that raised it has settled', async () => {
  const calls = [write(app`/submit`), read(app`/fails`), read(app`/quiet`, { hideLoading: true })].map(outcome)
  // The failed read gives up its overlay, and the quiet one never raised any; the one that is left
  // belongs to the submission.
  await call(1).drop()
  await call(2).answer({})
  expect(overlays).toHaveLength(1)
  await call(0).answer({})
  await Promise.all(calls)
  expect(overlays).toHaveLength(0)
})

test('a path that would lead to another call is not sent', async () => {
  // Refused at the start of `perform`, before any request is made.
  await expect(write(app`/machine/${'..'}/reboot`)).rejects.toMatchObject({ code: 404 })
  expect(sent).toEqual([])
})

test('a password reset goes without the role, in the name of the account that it is for', async () => {
  storage.setAuthRole('ROLE_ADMIN')
  const calls = [write(app`/userApp/resetPwd`, { body: { mobile: '张@mail.info' } }), read(app`/x`)]
  // The letter is written as its UTF-8 bytes E5 BC A0, because a header can't carry it as it
  // stands.
  expect(call(0).headers).toMatchObject({ 'X-User-Name': '%E5%BC%A0@mail.info' })
  // Only the first path is among those that go without a role, so the stored role still reaches
  // the other call.
  expect(sent.map(({ headers }) => headers['x-admin-app-auth-header'])).toEqual([undefined, 'ROLE_ADMIN'])
  await Promise.all([...sent.map((each) => each.answer({})), ...calls])
})

describe('a confirmed write', () => {
  const UNKNOWN = '操作结果未知，请核实后再试'
  async function confirm() {
    // Takes the latest question, since a confirmed write may have opened another on top of its
    // own.
    prompts.at(-1)?.confirm()
    await settle()
  }

  test('keeps its question after a refusal, and succeeds at another try', async () => {
    const done = confirmWrite({ content: '停售？' }, () => write(app`/x`))
    await confirm()
    // A second tap while the first call is under way. It must send nothing: the count of 2 below
    // is the first try and the retry.
    await confirm()
    await call(0).answer({ code: 4711, message: '忙' })
    expect(prompts).toMatchObject([{ content: '停售？', busy: false }])
    await confirm()
    await call(1).answer({ data: 7 })
    expect([await done, sent.length, questions()]).toEqual([7, 2, []])
  })

  test('may ask a question of its own', async () => {
    // The write starts only after the inner question is confirmed; until then the outer one stays
    // busy beneath it.
    const done = confirmWrite({ content: '退款？' }, () => $showModal({ content: '已超期' }).then(() => write(app`/x`)))
    await confirm()
    expect(prompts).toMatchObject([{ busy: true }, { content: '已超期', busy: false }])
    await confirm()
    await call(0).answer({ data: 7 })
    expect([await done, questions()]).toEqual([7, []])
  })

  test('hands a code that it names to its caller, in silence, and ends there', async () => {
    const [answer, goOn] = [vi.fn(), vi.fn()]
    const refund = confirmWrite({ content: '退款？' }, () => write(app`/x`, { answers: [41050] }))
    // `goOn` comes after the handler, where a caller would put its success steps. Handling the
    // refusal must not lead on to them.
    const ended = outcome(refund.catch(onRefusal({ 41050: answer })).then(goOn))
    await confirm()
    await call(0).answer({ code: 41050, message: '已超期', data: 90 })
    await ended
    expect(answer).toHaveBeenCalledWith(expect.objectContaining({ msg: '已超期', data: 90 }))
    expect([toasts(), questions(), goOn.mock.calls]).toEqual([[], [], []])
  })

  // One case for each condition in `isLost`: no reply at all, whether dropped or timed out, the
  // gateway codes 502 and 504, and a success without a body.
  test.each<[string, (sent: Sent) => Promise<void>]>([
    ['a dropped line', (sent) => sent.drop()],
    ['a time-out', (sent) => sent.drop(true)],
    ['502', (sent) => sent.answer('<html>', 502)],
    ['504', (sent) => sent.answer({ message: 'Gateway Timeout' }, 504)],
    ['an empty reply', (sent) => sent.answer('')],
  ])('whose reply is lost to %s closes its question and asks the user to check', async (_, lose) => {
    const doubtScreen = vi.fn()
    host.prepareDoubt = () => doubtScreen
    const failure = outcome(confirmWrite({ content: '开门？' }, () => write(app`/x`)))
    await confirm()
    await lose(call(0))
    expect(await failure).toBeInstanceOf(UnknownOutcome)
    expect([toasts(), questions()]).toEqual([[], [UNKNOWN]])
    // `prepareDoubt` runs before the write is sent, but what it returns is called only for a lost
    // outcome, and once.
    expect(doubtScreen).toHaveBeenCalledOnce()
  })

  // Both skip the question about an unknown outcome: `perform` notes before sending that the phone
  // is offline, and an incidental write gets no `doubtScreen`. The confirmation therefore stays
  // open for another try.
  test.each([
    ['from a phone that knows it is offline', false, {}],
    ['that is incidental', true, { incidental: true }],
  ])('%s has simply failed', async (_, onLine, options) => {
    vi.stubGlobal('navigator', { onLine })
    void outcome(confirmWrite({ content: '开门？' }, () => write(app`/x`, options)))
    await confirm()
    await call(0).drop()
    expect([toasts(), questions()]).toEqual([['后端接口连接异常'], ['开门？']])
  })
})

test.each([
  [new CallDropped('told already'), true, []],
  [new Refusal('已超期', 41050), true, ['已超期']],
  [new TypeError('x is undefined'), false, ['出了点问题，请稍后重试']],
])('what nobody caught (%s) is told once', (error, isExpected, shown) => {
  // The array is filled from left to right, so the toasts are read after `tellUncaught` has shown
  // them.
  expect([tellUncaught(error), toasts()]).toEqual([isExpected, shown])
})
