/*
 * Checks judgeNetwork at the edges of its signal steps, for signals given as number, text, 0 or
 * null, and for its mix of power and network advice.
 */
import { expect, test } from 'vitest'
import { judgeNetwork } from './findings'

// The advice is told by how its lines begin: "1" and "2" are about power, "设" about the network.
test.each([
  ['POWERED', 'ONLINE', -96, 4, 'success', '', true],
  ['POWERED', 'ONLINE', '-97', 3, 'primary', '', true],
  ['POWERED', 'ONLINE', -105, 2, 'warning', '', true],
  ['POWERED', 'ONLINE', -110, 1, 'danger', '', true],
  ['POWERED', 'ONLINE', -120, 0, 'info', '', false],
  ['POWERED', 'ONLINE', -121, 0, 'info', '设', false],
  ['POWERED', 'ONLINE', 0, 0, 'info', '设', false],
  ['POWERED', 'ONLINE', null, 0, 'info', '设', false],
  ['POWERED', 'UNSTABLE', -80, 4, 'success', '设', false],
  ['OFF_POWER', 'ONLINE', -80, 4, 'success', '12', false],
  ['OFF_POWER', 'ONLINE', null, 0, 'info', '12', false],
  ['OFF_POWER', 'ONLINE', -120, 0, 'info', '12设', false],
  ['OFF_POWER', 'OFFLINE', null, 0, 'info', '12设', false],
])('%s and %s at %s dBm', (powerStatus, netStatus, signalValue, bars, barTone, advice, isGood) => {
  const found = judgeNetwork({ powerStatus, netStatus, signalValue })
  // Cuts each advice line to its first character and drops the line breaks, so both power lines
  // plus the network line become "12设". Rewording the advice breaks nothing as long as those first
  // characters stay.
  expect({ ...found, advice: found.advice.replace(/(.).*\n?/g, '$1') }).toEqual({ bars, barTone, advice, isGood })
})
