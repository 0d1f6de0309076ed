/*
 * Checks the complaints that the form shows for single fields and for pictures. `complaint` starts
 * from an empty draft part, overlays the given values and runs the field's rules with adjusted
 * facts, so each row states only what matters to it.
 */
import { expect, test } from 'vitest'
import type { Rules } from '@/utils/rules'
import { pictureComplaint } from './documents'
import { type Draft, draftOf } from './draft'
import { type Facts, rulesFor } from './rules'

/**
 * Facts that raise no complaint by themselves. `hasAgent` is true because the agent's rules are
 * silent without it.
 */
const FACTS: Facts = {
  merchantType: 'INDIVIDUAL',
  brandWord: 'Vornix',
  isWxRejected: false,
  hasAgent: true,
  lacksStoreRegion: false,
  lacksStreet: false,
  lacksBankArea: false,
  isNumberUsed: false,
  isAccountUsed: false,
}

function complaint<Part extends keyof Draft>(
  part: Part,
  name: keyof Draft[Part],
  given: Partial<Draft[Part]>,
  facts: Partial<Facts>,
) {
  const values: Draft[Part] = { ...draftOf()[part], ...given }
  const rules: Rules<Draft[Part]> = rulesFor(() => ({ ...FACTS, ...facts }))[part]
  // The first rule that complains wins, so the order of a field's rules shows in the result.
  // `undefined` means that none did.
  return rules[name]?.map((rule) => rule(values[name], values)).find(Boolean)
}

// The second alias breaks both the brand rule and the word rule, and the brand rule answers
// because it comes first. A company may use 公司 in its alias.
test.each([
  ['', 'PERSON', '请输入店铺简称'],
  ['Vornix公司', 'PERSON', '不允许输入“Vornix”描述'],
  ['小企业家', 'INDIVIDUAL', '不允许输入“有限公司”“公司”“企业”等描述'],
  ['晨光有限公司', 'COMPANY', undefined],
] as const)('the alias %j of a %s', (mchNameAlias, merchantType, text) => {
  expect(complaint('basic', 'mchNameAlias', { mchNameAlias }, { merchantType })).toBe(text)
})

test('without a brand word no alias holds it', () => {
  expect(complaint('basic', 'mchNameAlias', { mchNameAlias: '小铺' }, { brandWord: '' })).toBeUndefined()
})

const WRONG = '请输入正确的身份证号码'

// Type 6 accepts E1234 for a company but not for a person, who is held to the identity card's
// format whatever the type. The number of 16 digits fits neither the 15 nor the 18 character form.
test.each([
  ['identity', 'COMPANY', 1, '33010619880512001x', undefined],
  ['identity', 'COMPANY', 1, '330106880512001', undefined],
  ['identity', 'COMPANY', 1, '3301061988051200', WRONG],
  ['identity', 'COMPANY', 6, 'E1234', undefined],
  ['identity', 'PERSON', 6, 'E1234', WRONG],
  ['identity', 'COMPANY', 6, '', '请输入身份证号码'],
  ['agent', 'COMPANY', 1, 'E1234', WRONG],
  ['agent', 'COMPANY', 2, '', '证件号码不能为空'],
] as const)('the %s number of a %s, type %i, %j', (part, merchantType, certType, certNo, text) => {
  expect(complaint(part, 'certNo', { certType, certNo }, { merchantType })).toBe(text)
})

// The first day is empty in every row. Only an agent's long-term paper may leave it out; the legal
// person's may not.
test.each([
  ['agent', '长期', true, undefined],
  ['agent', '2030-01-01', true, '请选择有效期开始时间'],
  ['agent', '', false, undefined],
  ['identity', '长期', true, '请选择有效期开始时间'],
] as const)('the %s paper without a first day, valid until %j (agent: %s)', (part, validEnd, hasAgent, text) => {
  expect(complaint(part, 'validBegin', { validEnd }, { hasAgent })).toBe(text)
})

// The limit itself is allowed and one byte more is not. The last name shows that only the final
// extension counts.
test.each([
  ['a.PNG', 5 * 1024 * 1024, false],
  ['a.Jpg', 5 * 1024 * 1024 + 1, '上传图片大小不能超过5MB!'],
  ['a.jpg.gif', 1, '只能上传png，jpg格式的图片'],
])('the picture %s of %i bytes', (name, size, text) => {
  expect(pictureComplaint({ name, size })).toBe(text)
})
