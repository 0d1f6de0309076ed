import dayjs from 'dayjs'
import type { DoorAction, LockStatus } from '@/api/detection'

/** The door has this long to be opened, and from then this long to be locked again. */
const PATIENCE = 31_000

/** "expire": the door was never opened. "closeLockError": it was, but didn't lock again in time. */
export type Stage = 'init' | DoorAction | 'expire' | 'closeLockError'

const DESCRIPTIONS: Record<Stage, string> = {
  init: '发送开锁指令',
  openLock: '锁开',
  openDoor: '门被打开',
  closeDoor: '门被关闭',
  closeLock: '锁关',
  openLockError: '开锁失败',
  closeLockError: '落锁失败',
  expire: '检测中断',
}

const EFFECTS: Partial<Record<DoorAction, LockStatus>> = {
  openLock: { lockStatus: 'OPENED' },
  openDoor: { doorStatus: 'OPENED' },
  closeDoor: { doorStatus: 'LOCKED' },
  closeLock: { lockStatus: 'LOCKED' },
}

export type OpeningCheck = 'lock' | 'camera'

export interface DoorTest extends LockStatus {
  /** How the door stood when the cabinet was asked, unless it was closed and locked. No test can begin then. */
  abnormal?: LockStatus
  stage: Stage
  log: { type: Stage; time: string; desc: string }[]
  /** The door has been opened for this check. Until then the log is kept, but not shown. */
  hasStarted: boolean
  isRunning: boolean
  hasEnded: boolean
  /** What the report will say. */
  isGood: boolean
  deadline?: number
  /** The last opening was for the cameras, so what the door does says nothing here. */
  isCameraOpenDoor: boolean
  /** An opening that awaits its reply. The cabinet may be quicker: what it reports meanwhile waits here. */
  opening?: { check: OpeningCheck; time: number; heard: [DoorAction, number][] }
}

export type DoorEvent =
  | DoorAction
  | { status: LockStatus }
  | { opening: OpeningCheck }
  | 'opened'
  | 'notOpened'
  /** Only time has passed. */
  | 'tick'

export const UNTESTED: DoorTest = {
  stage: 'init',
  log: [],
  hasStarted: false,
  isRunning: false,
  hasEnded: false,
  isGood: false,
  isCameraOpenDoor: false,
}

const holds = ({ log }: DoorTest, stage: string) => log.some(({ type }) => type === stage)

const hasFailed = (test: DoorTest) => ['openLockError', 'closeLockError', 'expire'].some((stage) => holds(test, stage))

export const isShut = ({ doorStatus, lockStatus }: LockStatus) => doorStatus === 'LOCKED' && lockStatus === 'LOCKED'

export const hasPassed = (test: DoorTest) =>
  test.stage === 'closeLock' && Object.keys(EFFECTS).every((action) => holds(test, action))

function logged(test: DoorTest, type: Stage, time: number, desc = DESCRIPTIONS[type]): DoorTest {
  const entry = { type, time: `${dayjs(time).format('HH:mm:ss')}.${time % 1000}`, desc }
  return { ...test, stage: type, log: [...test.log, entry] }
}

const ended = (test: DoorTest, isGood: boolean): DoorTest => ({
  ...test,
  isGood,
  isRunning: false,
  hasEnded: true,
  deadline: undefined,
})

function hear(before: DoorTest, action: DoorAction, time: number): DoorTest {
  if (before.isCameraOpenDoor || holds(before, 'expire')) return before
  const moved = { ...before, ...EFFECTS[action] }
  if (!moved.hasStarted && isShut(moved)) moved.abnormal = undefined
  // A failure is final: the next customer's round must not complete the log.
  if (hasFailed(moved) || holds(moved, action)) return moved

  if (action === 'closeLock' && !holds(moved, 'openDoor'))
    return ended(logged(moved, 'expire', time, DESCRIPTIONS.closeLock), false)
  const test = logged(moved, action, time)
  if (action === 'openLockError') return ended(test, false)
  const complete: DoorTest = { ...test, stage: 'closeLock' }
  if (hasPassed(complete)) return ended(complete, true)
  // The lock's sensor may be quicker than the door's, whose report can still make this a pass.
  if (action === 'closeLock') return ended(test, test.isGood)
  return action === 'openDoor' ? { ...test, deadline: time + PATIENCE } : test
}

function judge(test: DoorTest, { doorStatus, lockStatus }: LockStatus): DoorTest {
  const status = { doorStatus, lockStatus }
  // A door that is shut now doesn't make up for a test that it hasn't passed.
  const isGood = isShut(status) && !hasFailed(test) && (!test.hasStarted || hasPassed(test))
  return { ...test, ...status, isGood, abnormal: isShut(status) ? undefined : status }
}

function answer({ opening, ...test }: DoorTest, isOpened: boolean, time: number): DoorTest {
  if (!opening) return test
  const catchUp = (start: DoorTest) => opening.heard.reduce((state, heard) => advance(state, ...heard), start)
  if (!isOpened) return catchUp(test)
  if (opening.check === 'camera') return { ...test, isCameraOpenDoor: true }
  const { doorStatus, lockStatus, abnormal } = test
  const started = { ...UNTESTED, doorStatus, lockStatus, abnormal, hasStarted: true, isRunning: true }
  return catchUp(logged({ ...started, deadline: time + PATIENCE }, 'init', opening.time))
}

/** The whole door test. The deadline is judged first, so a timer that the phone has held back changes nothing. */
export function advance(before: DoorTest, event: DoorEvent, time: number): DoorTest {
  const { deadline = Number.POSITIVE_INFINITY } = before
  const overdue = holds(before, 'openDoor') ? 'closeLockError' : 'expire'
  const test = time < deadline ? before : ended(logged(before, overdue, deadline), false)

  if (event === 'tick') return test
  if (event === 'opened' || event === 'notOpened') return answer(test, event === 'opened', time)
  if (typeof event === 'string') {
    const { opening } = test
    return opening
      ? { ...test, opening: { ...opening, heard: [...opening.heard, [event, time]] } }
      : hear(test, event, time)
  }
  if ('status' in event) return judge(test, event.status)
  return { ...test, opening: { check: event.opening, time, heard: [] } }
}
