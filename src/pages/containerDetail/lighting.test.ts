/*
 * Checks what goes back to the light when its settings are read into the form and sent again,
 * untouched or with one change.
 */
import { expect, test } from 'vitest'
import { lightingChange, lightingForm } from './lighting'

const night = { startTime: '22:00', endTime: '06:30' }
const all = { openOrClose: true, lightBrightness: true, time: true }

// A light with a mere switch knows on and off, so 35 becomes 100. Without a switch or a slider, 35
// must return unchanged.
test.each([
  ['every control', all, 35, { brightness: 35, timeList: [night] }],
  ['only the switch, on', { openOrClose: true }, 35, { brightness: 100, timeList: [] }],
  ['only the switch, off', { openOrClose: true }, 0, { brightness: 0, timeList: [] }],
  ['only the times', { time: true }, 35, { brightness: 35, timeList: [night] }],
  ['no known brightness', all, null, { brightness: 0, timeList: [night] }],
])('what an untouched form sends for a light with %s', (_, offered, lampValue, sent) => {
  // The second window never reaches the form, so it is missing from what is sent.
  const timeLampConfigList = [night, { startTime: '12:00', endTime: '13:00' }]
  expect(lightingChange(lightingForm(offered, { lampValue, timeLampConfigList }))).toEqual(sent)
})

// A half-filled window blocks the whole change, while a closed one sends an empty list.
test.each([
  [{ endTime: '' }, undefined],
  [{ startTime: '' }, undefined],
  [{ isOpenTime: false }, []],
])('with %o the window sent is %o', (change, timeList) => {
  const form = lightingForm(all, { lampValue: 35, timeLampConfigList: [night] })
  expect(lightingChange({ ...form, ...change })?.timeList).toEqual(timeList)
})
