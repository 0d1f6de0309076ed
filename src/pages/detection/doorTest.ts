import dayjs from 'dayjs'
import type { DoorAction, LockStatus } from '@/api/detection/detection'

/** The door has this long to be opened, and from then this long to be locked again. */
const PATIENCE = 31_000

/** A timer that is later than this was held back by a phone asleep, which hears nothing either. */
const SLEPT = 5000

/**
 * "expire": the door was never opened. "closeLockError": it was, but didn't lock again in time. "interrupted": either
 * may only seem so, as the cabinet may have reported what we didn't hear.
 */
export type Stage = 'init' | DoorAction | 'expire' | 'closeLockError' | 'interrupted'

const DESCRIPTIONS: Record<Stage, string> = {
  init: '发送开锁指令',
  openLock: '锁开',
  openDoor: '门被打开',
  closeDoor: '门被关闭',
  closeLock: '锁关',
  openLockError: '开锁失败',
  closeLockError: '落锁失败',
  expire: '检测中断',
  interrupted: '连接中断',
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
  log: { type: Stage; time: string; desc: string }[]
  /** The door has been opened for this check. Until then the log is kept, but not shown. */
  hasStarted: boolean
  /** What the report will say. */
  isGood: boolean
  deadline?: number
  /** The door's events are heard. No test can begin otherwise. */
  isConnected: boolean
  /** Some may have been missed since the test began. */
  hasGap: boolean
  /** The last opening was for the cameras, so what the door does says nothing here. */
  isCameraOpenDoor: boolean
  /** An opening that awaits its reply. The cabinet may be quicker: what it reports meanwhile waits here. */
  opening?: { check: OpeningCheck; time: number; heard: [DoorAction | 'missed', number][] }
}

export type DoorEvent =
  | DoorAction
  /** The cabinet may have reported something that we didn't hear. */
  | 'missed'
  | 'connected'
  | 'disconnected'
  | { status: LockStatus }
  | { opening: OpeningCheck }
  | 'opened'
  | 'notOpened'
  /** Only time has passed. */
  | 'tick'

export const UNTESTED: DoorTest = {
  log: [],
  hasStarted: false,
  isGood: false,
  isConnected: false,
  hasGap: false,
  isCameraOpenDoor: false,
}

const holds = ({ log }: DoorTest, ...stages: string[]) => log.some(({ type }) => stages.includes(type))

const hasFailed = (test: DoorTest) => holds(test, 'openLockError', 'closeLockError', 'expire', 'interrupted')

export const hasPassed = (test: DoorTest) => Object.keys(EFFECTS).every((action) => holds(test, action))

export const hasEnded = (test: DoorTest) => hasFailed(test) || holds(test, 'closeLock')

export const isRunning = (test: DoorTest) => test.hasStarted && !hasEnded(test)

export const stageOf = (test: DoorTest): Stage => (hasPassed(test) ? 'closeLock' : (test.log.at(-1)?.type ?? 'init'))

/** It says nothing about the lock, neither at its end nor before. */
export const isInconclusive = (test: DoorTest) => stageOf(test) === 'interrupted' || (isRunning(test) && test.hasGap)

export const isShut = ({ doorStatus, lockStatus }: LockStatus) => doorStatus === 'LOCKED' && lockStatus === 'LOCKED'

function logged(test: DoorTest, type: Stage, time: number, desc = DESCRIPTIONS[type]): DoorTest {
  const entry = { type, time: `${dayjs(time).format('HH:mm:ss')}.${time % 1000}`, desc }
  return { ...test, log: [...test.log, entry] }
}

const ended = (test: DoorTest, isGood: boolean): DoorTest => ({ ...test, isGood, deadline: undefined })

const interrupted = (test: DoorTest, time: number) => ended(logged(test, 'interrupted', time), false)

function miss(test: DoorTest, time: number): DoorTest {
  if (!test.hasStarted || hasFailed(test) || hasPassed(test)) return test
  return hasEnded(test) ? interrupted(test, time) : { ...test, hasGap: true }
}

function hear(before: DoorTest, action: DoorAction | 'missed', time: number): DoorTest {
  if (action === 'missed') return miss(before, time)
  if (before.isCameraOpenDoor || holds(before, 'expire')) return before
  const moved = { ...before, ...EFFECTS[action] }
  if (!moved.hasStarted && isShut(moved)) moved.abnormal = undefined
  // How a test has ended is final: the next customer's round must not complete the log.
  if (hasFailed(moved) || hasPassed(moved) || holds(moved, action)) return moved

  if (action === 'closeLock' && !moved.hasGap && !holds(moved, 'openDoor'))
    return ended(logged(moved, 'expire', time, DESCRIPTIONS.closeLock), false)
  const test = logged(moved, action, time)
  if (action === 'openLockError') return ended(test, false)
  if (hasPassed(test)) return ended(test, true)
  // The lock's sensor may be quicker than the door's, whose report can still make this a pass.
  if (action === 'closeLock') return test.hasGap ? interrupted(test, time) : ended(test, test.isGood)
  return action === 'openDoor' ? { ...test, deadline: time + PATIENCE } : test
}

/** The time is up. Only a cabinet that was heard all along says something about its lock. */
function expire(test: DoorTest, deadline: number, time: number): DoorTest {
  if (test.hasGap || test.log.length === 1 || time > deadline + SLEPT) return interrupted(test, deadline)
  return ended(logged(test, holds(test, 'openDoor') ? 'closeLockError' : 'expire', deadline), false)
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
  if (opening.check === 'camera') return { ...miss(test, time), isCameraOpenDoor: true }
  const { doorStatus, lockStatus, abnormal, isConnected } = test
  const started = { ...UNTESTED, doorStatus, lockStatus, abnormal, isConnected, hasStarted: true }
  return catchUp(logged({ ...started, deadline: time + PATIENCE }, 'init', opening.time))
}

/** The whole door test. The deadline is judged first, so a timer that the phone has held back changes nothing. */
export function advance(before: DoorTest, event: DoorEvent, time: number): DoorTest {
  const { deadline = Number.POSITIVE_INFINITY } = before
  const test = time < deadline ? before : expire(before, deadline, time)

  if (event === 'tick') return test
  if (event === 'connected') return { ...test, isConnected: true }
  if (event === 'disconnected') return advance({ ...test, isConnected: false }, 'missed', time)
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
