/*
 * Checks how alarms are derived from a mode and a default temperature, and which alarms may be
 * confirmed. One cooling mode serves nearly all cases, and its range is narrower than its alarm
 * limits, so the two can be told apart in the results.
 */
import { expect, test } from 'vitest'
import { alarmChange, alarmText, defaultChange, degreesOf, modeChange, settingOf, withProposedAlarms } from './modes'

/**
 * The range is 2 to 10, alarms lie 2 below and 3 above the default temperature, and their limits
 * are 0 and 15.
 */
const mode = {
  refrigerationType: 'REFRIGERATION',
  ...{ defaultLowerTemp: 2, defaultUpperTemp: '10', warnLowerTemp: 2, warnUpperTemp: '3' },
  ...{ lowAlarmInterval: 0, heightAlarmInterval: 15 },
}
const alarms = ([alarmLowerTemp, alarmUpperTemp]: (number | null)[]) => ({ alarmLowerTemp, alarmUpperTemp })
const setting = (defaultTemp: number, both: (number | null)[], isWarn: 'YES' | 'NO' = 'YES') =>
  settingOf({ defaultTemp, isWarn, ...alarms(both) }, mode)

// At 9 the upper alarm would be 12, beyond 10: modeChange stops at 10, while defaultChange goes to
// the limit 15.
test.each([
  [3, [2, 6], [0, 6]],
  [4, [2, 7], [2, 7]],
  [9, [7, 10], [7, 15]],
])('the alarms around %i°C', (degree, afterModeChange, afterDefaultChange) => {
  expect(modeChange(mode, degree)).toEqual(setting(degree, afterModeChange))
  expect(defaultChange({ isWarn: 'NO' }, mode, degree)).toEqual(setting(degree, afterDefaultChange, 'NO'))
})

// A stored 0 is a value and stays. At 15 the upper alarm would be 18 and is held to 15.
test.each([
  [5, [null, null], [3, 8]],
  [5, [0, null], [0, 8]],
  [1, [null, 9], [0, 9]],
  [15, [null, null], [13, 15]],
])('at %i°C the alarms %j are proposed as %j', (degree, stored, proposed) => {
  expect(withProposedAlarms(setting(degree, stored), mode)).toMatchObject(alarms(proposed))
})

// At 15 the upper alarm has no room, so it may equal the default temperature.
test.each([
  [setting(5, [0, 8]), alarms([0, 8])],
  [setting(5, [5, 8], 'NO'), alarms([null, null])],
  [setting(15, [13, 15]), alarms([13, 15])],
  [setting(15, [13, null]), { complaint: '温度不能为空' }],
  [setting(5, [3, 5]), { complaint: '不能和默认温度相同', alarm: 'alarmUpperTemp' }],
  [setting(5, [5, 5]), { complaint: '不能和默认温度相同', alarm: 'alarmLowerTemp' }],
])('confirming the alarms: %#', (entered, outcome) => expect(alarmChange(entered, mode)).toMatchObject(outcome))

test('an alarm at the default temperature is none, one at 0 is one, and half a range has no degrees', () => {
  const info = { defaultTemp: 4, alarmUpperTemp: '4', alarmLowerTemp: 0 }
  expect([alarmText(info, 'alarmUpperTemp'), alarmText(info, 'alarmLowerTemp')]).toEqual(['--', '0℃'])
  expect(degreesOf({ defaultLowerTemp: '-2', defaultUpperTemp: 0 })).toEqual([-2, -1, 0])
  expect(degreesOf({ defaultLowerTemp: -2 })).toEqual([])
})
