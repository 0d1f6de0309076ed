// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { isLoginNumber } from '@/utils/patterns'
import { type BasicForm, basicFormOf } from './basicInfo'
import { creationRequest, type Draft, takeBasicInfo } from './draft'
import { newOperation } from './operation'
import { isContactNumber } from './phones'
import { type AdministratorForm, type Box, checkboxChange, quickCreationFor } from './quickCreate'

// Whatever can log in can also be called, but not the reverse. 008619912345678 fails because the
// mainland pattern wants 3, 5, 7 or 8 after the 1. 95188 passes as a five-digit service number,
// while 951880 is a digit too long. In HK the same 95188 fails, as the mainland pattern is tried
// for CN alone.
test.each([
  ['CN', '13912345678', true, true],
  ['CN', '400-123-4567', true, false],
  ['CN', '+86-13912345678', true, false],
  ['CN', '008619912345678', false, false],
  ['CN', '0571-88886666', true, false],
  ['CN', '95188', true, false],
  ['CN', '951880', false, false],
  ['HK', '91234567', true, true],
  ['HK', '21234567', true, false],
  ['HK', '85291234567', true, false],
  ['HK', '95188', false, false],
  ['US', '212555010', false, false],
  ['BR', '11912345678', true, true],
  ['SG', '6123', true, true],
])('in %s, %s can be called: %s, and can log in: %s', (area, number, isContact, isLogin) => {
  expect([isContactNumber(number, area), isLoginNumber(number, area)]).toEqual([isContact, isLogin])
})

const [admin, merchant, merchantAdmin] = ['isCreateAdminUser', 'isCreateMerchant', 'isCreateMerchantAdminUser'] as const

// 'none' and the other boxes exclude each other. A merchant's administrator needs the merchant:
// without it the tap does nothing, and unticking the merchant takes its administrator along but
// leaves the organization's.
test.each<[Box[], Box, Box[]]>([
  [[admin, merchant, merchantAdmin], 'none', ['none']],
  [['none'], merchantAdmin, ['none']],
  [['none'], merchant, [merchant]],
  [[merchant], merchantAdmin, [merchant, merchantAdmin]],
  [[admin, merchant, merchantAdmin], merchant, [admin]],
  [['none'], 'none', []],
])('with %j ticked, a tap on %s leaves %j', (ticked, box, left) => expect(checkboxChange(ticked, box)).toEqual(left))

/**
 * The first two differ in the last digit, as a corrected contact number does; the third is one
 * typed for the administrator.
 */
const [wrong, right, own] = ['13912345678', '13912345679', '13700000000']

const basic = (fields: Partial<BasicForm>): BasicForm => ({
  ...basicFormOf('1'),
  organizationName: '华南大区',
  contactTel: wrong,
  ...fields,
})

// The name and the number are judged apart, so a typed name doesn't hold back a new number. The
// number and its area go together: a typed number stays in CN though the contact moves to HK, and
// a changed area keeps even an empty number. A cleared field counts as untyped and is filled
// again.
test.each<[string, Partial<AdministratorForm>, Partial<BasicForm>, Partial<AdministratorForm>]>([
  ['untouched', {}, { contactTel: right, organizationName: '华南' }, { nickName: '华南', userName: right }],
  ['untouched', {}, { contactTel: '400-123-4567' }, { nickName: '华南大区', userName: '' }],
  ['untouched', {}, { contactTel: '91234567', contactArea: 'HK' }, { userName: '', area: 'HK' }],
  ['cleared', { nickName: '', userName: '' }, {}, { nickName: '华南大区', userName: wrong }],
  ['renamed', { nickName: '何' }, { contactTel: right, organizationName: '华南' }, { nickName: '何', userName: right }],
  ['given a number', { userName: own }, { contactTel: '91234567', contactArea: 'HK' }, { userName: own, area: 'CN' }],
  ['moved abroad', { userName: '', area: 'HK' }, { contactTel: right }, { userName: '', area: 'HK' }],
])('the suggested administrator, %s (%j), becomes after %j: %j', (_, typed, corrected, expected) => {
  const first = quickCreationFor(basic({}))
  // Only the administrator is overwritten. The suggestion of the first visit stays in place, and
  // what was typed is told from it by comparison.
  const left = { ...first, defaultSysUser: { ...first.defaultSysUser, ...typed } }
  expect(quickCreationFor(basic(corrected), left).defaultSysUser).toMatchObject(expected)
})

function draftOf(createModeList: Box[]): Required<Draft> {
  const other = { ...quickCreationFor(basic({})), createModeList }
  // quickCreationFor returns a copy of this administrator, so the merchant's administrator keeps
  // CN. With HK, US and CN, a mixed-up area would show.
  other.defaultSysUser.area = 'HK'
  other.defaultMerchant.area = 'US'
  // Two pay configurations and a role, so that the last test has something to lose.
  const operation = { ...newOperation(), payInfoIds: ['1', '2'], rolesArr: [{ roleId: 4 }] }
  return {
    parent: { organizationId: '1200' },
    basic: basic({ customTel: '95188', customArea: 'BR' }),
    operation,
    other,
  }
}

test('an organization with a merchant sends the areas of each, and the administrator’s as its own', () => {
  const draft = draftOf([merchant, merchantAdmin])
  takeBasicInfo(draft, draft.basic)
  const request = creationRequest(draft, 12)
  // contactArea is the administrator's HK and not the contact's own CN, even with the
  // administrator's box unticked. The typed customTel is sent empty, as this is no merchant.
  expect(request).toMatchObject({
    contactArea: 'HK',
    customTel: '',
    companyId: '',
    businessCertAttachmentIds: [],
    payInfoIds: ['1', '2'],
    orgRoleIds: [4],
    organizationConfigs: { companyNoticeConfig: true },
    isCreateAdminUser: false,
    defaultSysUser: { contactArea: 'HK' },
    defaultMerchant: { customArea: 'US' },
    defaultMerchantSysUser: { area: 'CN' },
  })
  // toMatchObject passes over surplus keys, so an absent one needs a check of its own.
  expect(request).not.toHaveProperty('customArea')
})

// The draft still holds the merchant's block with its area US; with the box unticked, these keys
// must be absent.
test('an organization alone sends nothing of a merchant’s', () => {
  const request = creationRequest(draftOf([admin]), 12)
  for (const path of [
    'organizationConfigs.companyNoticeConfig',
    'defaultMerchant.customArea',
    'defaultMerchantSysUser.area',
  ])
    expect(request).not.toHaveProperty(path)
})

test('turned into a merchant, it loses its roles, its pay configurations and the merchant below it', () => {
  const draft = draftOf([admin, merchant, merchantAdmin])
  const businessLicenseList = { businessCertAttachmentList: [], otherAttachmentList: [{ attachmentId: 7, url: '' }] }
  // Type 2 makes it a merchant, while the ticks in the draft stay as they were.
  takeBasicInfo(draft, { ...draft.basic, organizationType: '2', businessLicenseList })
  // The empty list of business certificates still takes the first place as '', and the other
  // attachment's 7 follows it.
  expect(creationRequest(draft, 12)).toMatchObject({
    customTel: '95188',
    customArea: 'BR',
    companyId: '12',
    businessCertAttachmentIds: ['', 7],
    payInfoIds: [],
    orgRoleIds: [],
    organizationConfigs: { companyNoticeConfig: true },
    isCreateMerchant: false,
    isCreateMerchantAdminUser: false,
  })
})
