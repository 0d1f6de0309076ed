/*
 * Checks which password rule wins when several apply, and when none does. Each constant sets off
 * one rule by itself, and the rows merge them and override single fields to switch a rule off.
 */
import { expect, test } from 'vitest'
import { policyNotice } from './policyNotice'

const first = { popPasswordModified: true, passwordModified: false }
const old = { popPasswordExpire: true, passwordRemainDays: 0, passwordUsedMonths: 6 }
const weak = { popWeakPassword: true, passwordStrength: 'WEAK', weakPasswordRemainDays: 3 }

// In the third row one day is left, so the age rule stays silent and the weak password's 3 days
// are named.
test.each([
  ['a first login comes before all else', { ...first, ...old, ...weak }, '首次登录', true],
  [
    'an own password falls through to its age',
    { ...first, passwordModified: true, ...old, ...weak },
    '已使用6月',
    true,
  ],
  ['a day left falls through to its strength', { ...old, passwordRemainDays: 1, ...weak }, '请在3天内', false],
  ['a weak one without days left', { ...weak, weakPasswordRemainDays: 0 }, '为不影响您正常使用', true],
])('%s', (_, policy, words, isForced) => {
  expect(policyNotice(policy)).toEqual({
    title: isForced ? '修改密码提示' : '密码风险提示',
    content: expect.stringContaining(words),
    isForced,
  })
})

// In the last row null must count as no deadline, since 0 would force a change.
test.each([
  ['the first-login rule is off', { ...first, popPasswordModified: false }],
  ['the age rule is off', { ...old, popPasswordExpire: false }],
  ['the weak-password rule is off', { ...weak, popWeakPassword: false }],
  ['the password is strong', { ...weak, passwordStrength: 'STRONG', weakPasswordRemainDays: 0 }],
  ['no days are named', { ...old, ...weak, passwordRemainDays: null, weakPasswordRemainDays: null }],
])('nothing is asked when %s', (_, policy) => {
  expect(policyNotice(policy)).toBeUndefined()
})
