/*
 * Checks which checks a cabinet gets and how a run becomes a report. Runs are built by hand from
 * newRun, so neither requests nor a real door test are needed. The expected info fields are JSON
 * texts, which makes the order of their keys part of what is checked.
 */
import { expect, test } from 'vitest'
import { detectionListOf } from './checks'
import { UNTESTED } from './doorTest'
import { lampUseAfter, newRun, reportOf } from './report'

const door = { machineId: 7, machineCode: 'QM7', doorNum: 'RIGHT_DOOR', nfc: 'NONE', thermostatModeCode: 'T' }
const lit = { ...door, lampModeCode: 'L', lampLogoModeCode: 'B' }

// Each row gives a cabinet and the kinds expected in order, joined by spaces; an empty text means
// no checks at all.
test.each([
  [lit, 'wifi lock camera temperature brightness'],
  [{ ...door, nfc: null, gravity: 'AIR_ECOLOGY', thermostatModeCode: '' }, 'wifi lock camera'],
  [{ ...lit, nfc: 'ANT_NFC' }, 'temperature brightness'],
  [{ ...door, gravity: 'AIR_GRAVITY', thermostatModeCode: null }, ''],
])('the checks of a cabinet: %#', (cabinet, kinds) => expect(detectionListOf(cabinet).join(' ')).toBe(kinds))

test('checks that never ran are reported as such, and those the cabinet lacks not at all', () => {
  const network = { powerStatus: 'POWERED', netStatus: 'ONLINE', signalValue: -80, obtainTime: 'now' }
  // The strict comparison also rejects keys whose value is undefined, so the lamp results must be
  // absent altogether. The network counts as checked because it has an obtainTime, not because
  // "wifi" was started.
  expect(reportOf(door, { ...newRun(), started: ['wifi'], network })).toStrictEqual({
    ...{ machineId: 7, machineCode: 'QM7', doorNum: 'RIGHT_DOOR' },
    ...{ openDoorRecordIds: [], openDoorChannel: 'APP', checkType: 'NO_OPEN_DOOR' },
    ...{ checkNetResult: 'YES', checkNetInfo: JSON.stringify(network) },
    ...{ checkDoorLockResult: 'NO_CHECK', checkDoorLockInfo: '{}' },
    ...{ checkCameraResult: 'NO_CHECK', checkCameraInfo: '{}' },
    ...{ checkTemperatureResult: 'NO_CHECK', checkTemperatureInfo: '{"status":false}' },
  })
})

test('what was done on site follows each record, and a check without a pass has failed', () => {
  // Network and lock have only a time, so they are under way without a pass and become NO. The
  // temperature has no time, but being started is enough for it. Setting the box lamp to 0 and
  // then to 100 records both close and open, with 100 as the last value.
  const report = reportOf(lit, {
    ...newRun(),
    started: detectionListOf(lit),
    openDoorRecordIds: [12, 11],
    network: { obtainTime: 'now' },
    lock: { obtainTime: 'now' },
    camera: { topCameraStatus: 'NORMAL', obtainTime: 'now' },
    pictures: { topImg: 'http://a/1.jpg', assImg: '' },
    lighting: { brightnessType: 'lightBrightness', obtainTime: 'now' },
    lamps: { boxBrightness: lampUseAfter(lampUseAfter(undefined, 0), 100) },
  })
  expect(report).toMatchObject({
    ...{ checkType: 'OPEN_DOOR', openDoorRecordIds: [12, 11] },
    ...{ checkNetResult: 'NO', checkDoorLockResult: 'NO', checkTemperatureResult: 'NO' },
    ...{ checkCameraResult: 'YES', checkLampResult: 'YES', checkLampBoxResult: 'YES' },
    checkCameraInfo:
      '{"topCameraStatus":"NORMAL","obtainTime":"now","type":"camera","topImg":"http://a/1.jpg","assImg":""}',
    checkLampInfo: '{"brightnessType":"lightBrightness","obtainTime":"now"}',
    checkLampBoxInfo: '{"brightnessType":"openOrClose","type":"boxBrightness","value":100,"close":true,"open":true}',
  })
})

test('a report sent amid a door test that has missed events says nothing about the lock', () => {
  const doorTest = { ...UNTESTED, hasStarted: true, hasGap: true }
  // Having started puts the lock check under way, which would give NO for want of a pass. The gap
  // makes the running test inconclusive, so it becomes NO_CHECK instead.
  expect(reportOf(door, { ...newRun(), started: ['lock'], doorTest })).toMatchObject({
    checkDoorLockResult: 'NO_CHECK',
  })
})
