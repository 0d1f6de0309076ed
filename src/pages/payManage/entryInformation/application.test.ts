/*
 * Checks the round trip from a saved application to a draft and on to what is submitted.
 * `restored` builds the draft through `draftOf` with fixed names, and `sent` passes that draft to
 * `applicationOf`, so an expectation on `sent` covers both directions. Where channel locks or
 * later edits matter, the tests hold the draft itself instead.
 */
import { expect, test } from 'vitest'
import type { AttachmentType, SavedInfo } from '@/api/onboarding/payManage'
import { accountNameOf, applicationOf, summaryOf } from './application'
import { draftOf } from './draft'

/**
 * Three different names, so that a result shows which field it was read from: the identity, the
 * licence's person or the licence's business.
 */
const NAMES = { legalName: '张三', bussCertValid: '李四', mchName: '李四商行' }

/** The attachments get the ids 1, 2, … */
const restored = (subMchInfo: SavedInfo, types: AttachmentType[] = []) =>
  draftOf({
    subMchInfo: { ...NAMES, ...subMchInfo },
    subMchAttachment: types.map((attachmentType, index) => ({ attachmentType, subMchAttachmentId: index + 1 })),
  })
const sent = (...saved: Parameters<typeof restored>) => applicationOf(restored(...saved), '7', [280, 281])

test("a person's application has no field of a business, and keeps the place of a missing picture", () => {
  const { subMchInfo, subMchAttachment } = sent(
    { subMerchantType: 'PERSON', adminEmail: 'a@b.cn', idHolderType: '2', mchNameAlias: '小铺', newMchNameAlias: '新' },
    ['LICENSE', 'REVERSE'],
  )
  // The `$` lets `mchNameAlias` pass, which a person does send, while the bare `mchName` would be
  // caught.
  expect(Object.keys(subMchInfo).filter((name) => /admin|buss|mchName$|new/i.test(name))).toEqual([])
  expect(subMchInfo).toMatchObject({ payInfoId: '7', idHolderType: '1', legalName: '张三', storeName: '小铺' })
  // The licence (id 1) goes because a person has no licence step. The missing front stays as an
  // empty text, so that id 2 is still in the place of the reverse side.
  expect(subMchAttachment).toEqual([280, 281, '', 2])
})

test("a company's pictures go in the order of the steps, without gaps, and of two licences the last", () => {
  const types: AttachmentType[] = [
    'ADMIN_FRONT',
    'AUTHORITY',
    'REVERSE',
    'SPECIAL_QUALIFICATIONS',
    'LICENSE',
    'LICENSE',
  ]
  // The licences have ids 5 and 6, of which 6 is kept. Then come the qualification 4, the reverse
  // side 3, the letter 2 and the administrator's front 1.
  expect(sent({ subMerchantType: 'COMPANY' }, types).subMchAttachment).toEqual([280, 281, 6, 4, 3, 2, 1])
})

test.each([
  ['1', { adminName: '李四', adminCertNo: 'L1', adminCertType: 6 }],
  ['2', { adminName: '王五', adminCertNo: 'A1', adminCertType: 2 }],
] as const)('the super administrator of type %s', (idHolderType, admin) => {
  const { subMchInfo } = sent({
    subMerchantType: 'COMPANY',
    idHolderType,
    ...{ legalCertType: '6', legalCertNo: 'L1', isLegalCertAlwaysValid: 'YES', legalCertValidEnd: '2030-01-01' },
    ...{ adminCertType: 2, adminCertNo: 'A1', adminName: '王五' },
  })
  // The validity is NO in both rows although the legal person's is YES, because it is read from
  // the agent's paper for either type.
  expect(subMchInfo).toMatchObject({ ...admin, idHolderType, isAdminCertAlwaysValid: 'NO', legalName: '李四' })
  // YES outweighs the saved end date: the draft holds the long-term marker instead, which is sent
  // as an empty text.
  expect(subMchInfo).toMatchObject({ isLegalCertAlwaysValid: 'YES', legalCertValidEnd: '' })
})

test.each([
  ['PERSON', null, '对私', '张三'],
  ['INDIVIDUAL', null, '对私', '李四'],
  ['INDIVIDUAL', 'CORPORATE', '对公', '李四商行'],
  ['COMPANY', null, '对公', '李四商行'],
  ['COMPANY', 'PERSON', '对公', '李四商行'],
] as const)('a %s saved with the kind %s is paid %s to %s', (subMerchantType, kind, tag, holder) => {
  const { subMchInfo } = sent({ subMerchantType, aliPayAccountType: kind, accountUsageType: kind })
  expect(subMchInfo.accountName).toBe(holder)
  // Only the two rows that name an account holder have a tag, so the filter picks out exactly
  // those.
  expect(summaryOf(subMchInfo).filter((row) => row.tag)).toEqual([
    { label: '支付宝结算对象', tag, value: `${holder}的支付宝账户` },
    { label: '微信结算对象', tag, value: `${holder}的开户银行` },
  ])
})

test.each([
  [
    { wx: true, ali: false },
    { accountUsageType: 'PERSON', accountName: '李四', aliPayAccountType: 'CORPORATE' },
  ],
  [
    { wx: false, ali: true },
    { accountUsageType: 'CORPORATE', accountName: '李四商行', aliPayAccountType: 'PERSON' },
  ],
])('a channel that has taken an account keeps its kind and its holder: %j', (locks, expected) => {
  const kinds = { aliPayAccountType: 'PERSON', accountUsageType: 'PERSON' } as const
  // Without a lock, a company's saved PERSON would turn into CORPORATE. The locked channel keeps
  // PERSON, and the account name follows the bank account's kind.
  const draft = draftOf({ subMchInfo: { ...NAMES, ...kinds, subMerchantType: 'COMPANY', accountName: '李四' } }, locks)
  expect(applicationOf(draft, '7', []).subMchInfo).toMatchObject(expected)
})

test("a saved account name stands until the account's holder changes", () => {
  // The space makes the saved name differ from the computed holder 李四, so the test can tell which
  // of them was used.
  const draft = restored({ subMerchantType: 'INDIVIDUAL', accountUsageType: 'PERSON', accountName: '李 四' })
  expect(accountNameOf(draft)).toBe('李 四')
  draft.settlement.accountUsageType = 'CORPORATE'
  expect(accountNameOf(draft)).toBe('李四商行')
})
