/*
 * Feeds scripts of door events to advance and checks the state they leave behind. The play
 * function supplies both the events and a simulated clock and starts from UNTESTED, so no real
 * timer or cabinet takes part. The table checks stage and outcome for many orders and delays,
 * while the tests after it look closer at the log, the door's statuses and abnormal.
 */
import { expect, test } from 'vitest'
import { advance, type DoorEvent, hasEnded, hasPassed, isRunning, stageOf, UNTESTED } from './doorTest'

/**
 * Has no zone, so it is read as local time. The log formats local time too, which keeps the
 * expected clock texts independent of the machine's time zone.
 */
const START = new Date('2026-05-06T09:05:07.040').getTime()
const NAMED: Record<string, DoorEvent> = {
  shut: { status: { doorStatus: 'LOCKED', lockStatus: 'LOCKED' } },
  unlocked: { status: { doorStatus: 'LOCKED', lockStatus: 'OPENED' } },
  ask: { opening: 'lock' },
  askForCamera: { opening: 'camera' },
}

/** A number lets that many seconds pass. */
function play(script: string) {
  let time = START
  return script.split(' ').reduce((state, word) => {
    // An event's name gives NaN, which becomes 0 and leaves the clock alone, while "20" adds
    // 20,000 ms.
    time += Number(word) * 1000 || 0
    // A number sends no event, so a deadline that it passes is judged only at the next word. That
    // is why silences in the scripts are followed by "tick".
    return Number(word) ? state : advance(state, NAMED[word] ?? (word as DoorEvent), time)
  }, UNTESTED)
}

const BEGIN = 'shut ask opened'
const ROUND = 'openLock openDoor closeDoor closeLock'

// The columns are title, script, expected stage and expected outcome. In "left open for 30 s" the
// door opens at second 20, which moves the deadline to 51, so the tick at 50 finds the test still
// running. With 35 s the late event is within the 5 s allowed after the deadline and gives
// closeLockError; with 40 s it is beyond them and gives interrupted.
test.each([
  ['the whole round', `${BEGIN} ${ROUND}`, 'closeLock', 'passed'],
  ['the lock before the door, not yet', `${BEGIN} openLock openDoor closeLock`, 'closeLock', 'failed'],
  ['the lock before the door', `${BEGIN} openLock openDoor closeLock closeDoor`, 'closeLock', 'passed'],
  ['never pulled, and later events ignored', `${BEGIN} openLock closeLock ${ROUND}`, 'expire', 'failed'],
  ['left open for 30 s', `${BEGIN} openLock 20 openDoor 30 tick`, 'openDoor', 'running'],
  ['left open for 31 s', `${BEGIN} openLock openDoor 31 tick closeDoor closeLock`, 'closeLockError', 'failed'],
  [
    'too late, with the timer held back',
    `${BEGIN} openLock openDoor 35 closeDoor closeLock`,
    'closeLockError',
    'failed',
  ],
  ['too late, as the phone has slept', `${BEGIN} openLock openDoor 40 closeDoor closeLock`, 'interrupted', 'failed'],
  ['a repeated event gains no time', `${BEGIN} openLock openDoor 20 openDoor 11 tick`, 'closeLockError', 'failed'],
  ['a repeated event keeps the stage', `${BEGIN} openLock openDoor openLock`, 'openDoor', 'running'],
  ['silence for 30 s after a slow reply', 'shut ask 20 opened 30 tick', 'init', 'running'],
  ['silence for 31 s', `${BEGIN} 31 tick ${ROUND}`, 'interrupted', 'failed'],
  ['never pulled for 31 s', `${BEGIN} openLock 31 tick ${ROUND}`, 'expire', 'failed'],
  [
    'a drop that missed nothing',
    `${BEGIN} openLock disconnected connected openDoor closeDoor closeLock`,
    'closeLock',
    'passed',
  ],
  ['a drop with the door open', `${BEGIN} openLock openDoor disconnected 31 tick`, 'interrupted', 'failed'],
  ['a drop before the reply', 'shut ask openLock missed opened openDoor 31 tick', 'interrupted', 'failed'],
  ['an opening that was missed', `${BEGIN} openLock missed closeDoor closeLock`, 'interrupted', 'failed'],
  ['a door that may have closed unheard', `${BEGIN} openLock openDoor closeLock missed`, 'interrupted', 'failed'],
  ['the cameras amid a test', `${BEGIN} openLock openDoor askForCamera opened 31 tick`, 'interrupted', 'failed'],
  ['no unlocking', `${BEGIN} openLockError 60 tick`, 'openLockError', 'failed'],
  ["somebody else's round after a failure", `${BEGIN} openLockError 60 ${ROUND}`, 'openLockError', 'failed'],
  [
    'a shut door after a failure whose reply was lost',
    'shut ask openLockError notOpened shut',
    'openLockError',
    'failed',
  ],
  ['events before the reply', 'shut ask openLock openDoor opened closeDoor closeLock', 'closeLock', 'passed'],
  ["an earlier round doesn't count", `shut ${ROUND} ask opened`, 'init', 'running'],
  [
    'a second try',
    `${BEGIN} openLock closeLock ask openLock opened openDoor closeDoor closeLock`,
    'closeLock',
    'passed',
  ],
  ['a shut door after a failure', `${BEGIN} openLock openDoor 31 tick shut`, 'closeLockError', 'failed'],
  ['a shut door during a test', `${BEGIN} shut`, 'init', 'running'],
  ['a test after the cameras', `shut askForCamera opened ask opened ${ROUND}`, 'closeLock', 'passed'],
])('%s', (_, script, stage, outcome) => {
  const state = play(script)
  const isPassed = outcome === 'passed'
  expect(stageOf(state)).toBe(stage)
  // The stored isGood and the log must agree, so a failed test can't keep a pass from the shut
  // door before it.
  expect([state.isGood, hasPassed(state)]).toEqual([isPassed, isPassed])
  expect([isRunning(state), hasEnded(state)]).toEqual([outcome === 'running', outcome !== 'running'])
})

test('a failed opening and one for the cameras leave the test as it was', () => {
  expect(play('shut ask notOpened')).toEqual(play('shut'))
  // What is heard while a camera opening awaits its reply is dropped once that opening succeeds,
  // and closeLock after it is ignored, so only the flag differs.
  expect(play('shut askForCamera openLock opened closeLock')).toEqual({ ...play('shut'), isCameraOpenDoor: true })
})

test('the log keeps when things happened, and after its end only the door is followed', () => {
  // The door opens at second 2, so the deadline is second 33 and closeDoor comes at 35. The
  // failure is logged with the deadline's time, not the event's.
  const state = play('shut ask 1 openLock 1 opened openDoor 33 closeDoor')
  expect(state.log.map(({ time, desc }) => `${time} ${desc}`)).toEqual([
    '09:05:07.40 发送开锁指令',
    '09:05:08.40 锁开',
    '09:05:09.40 门被打开',
    '09:05:40.40 落锁失败',
  ])
  expect(state).toMatchObject({ doorStatus: 'LOCKED', lockStatus: 'OPENED' })
})

test('a lock that was found open and then closes may be tested, but has not passed', () => {
  expect(play('unlocked')).toMatchObject({ abnormal: { lockStatus: 'OPENED' }, isGood: false })
  // Without an openDoor, closeLock is logged as "expire" but keeps its own text. The door is now
  // shut, so abnormal is cleared and a test can begin.
  expect(play('unlocked closeLock')).toMatchObject({
    abnormal: undefined,
    isGood: false,
    log: [{ type: 'expire', desc: '锁关' }],
  })
})
