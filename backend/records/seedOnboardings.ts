/*
 * Makes the payment configurations that organizations have begun, from a table of names, merchant
 * types and progress. begunBy turns an organization's stories round to oldest first, gives each an
 * id and joins its progress with the papers from filed, or takes unfiled where there is no type.
 * The id runs through the certificate, account and picture numbers, so it has to be settled first.
 * finished gives a completed company application under an id that the caller chooses.
 */
import type { AttachmentType, MerchantType, SubMchInfo } from '../../src/api/onboarding/payManage'
import type { Onboarding } from './types/onboarding'

/** A complete application with its pictures. Its numbers end as the configuration's id does, so no two share one. */
function filed(payInfoId: string, subMerchantType: MerchantType, alias: string) {
  // A person has neither a business licence nor an administrator, so those fields are left out
  // altogether: spreading false adds nothing.
  const isPerson = subMerchantType === 'PERSON'
  // Only a company has a corporate account, in the merchant's name. An individual business files a
  // licence too, but its account is personal and in the legal person's name.
  const kind = subMerchantType === 'COMPANY' ? 'CORPORATE' : 'PERSON'
  const legalName = '周明远'
  const legalCertNo = `33010619880512${payInfoId.slice(-4)}`
  const mchName = `杭州${alias}${subMerchantType === 'COMPANY' ? '有限公司' : '商行'}`
  const info: SubMchInfo = {
    payInfoId,
    subMerchantType,
    contactMobile: '13900000010',
    mchNameAlias: alias,
    storeName: alias,
    storeProvinceCode: '330000',
    storeCityCode: '330100',
    storeDistrictCode: '330106',
    storeAddress: '晨光路88号2幢',
    legalCertType: 1,
    legalName,
    legalCertNo,
    legalCertValidBegin: '2018-05-12',
    legalCertValidEnd: '2038-05-12',
    isLegalCertAlwaysValid: 'NO',
    idHolderType: '1',
    aliPayAccount: `pay${payInfoId}@example.com`,
    aliPayAccountType: kind,
    accountUsageType: kind,
    accountName: kind === 'CORPORATE' ? mchName : legalName,
    accountNo: `62220212020${payInfoId}`,
    bankName: '1000009547',
    bankAliasName: '工商银行',
    bankProvince: '浙江省',
    banCity: '杭州市',
    bankCode: '330100',
    ...(!isPerson && {
      adminEmail: 'admin@example.com',
      bussCertNo: `91330106MA2B${payInfoId}X`,
      bussCertValid: legalName,
      mchName,
      adminName: legalName,
      adminCertNo: legalCertNo,
      adminCertType: 1,
    }),
  }
  // A person files both sides of the identity card; the others add the licence, which comes first.
  const types: AttachmentType[] = isPerson ? ['FRONT', 'REVERSE'] : ['LICENSE', 'FRONT', 'REVERSE']
  // One more digit on the configuration's id: 3200000 gives 32000000 to 32000002. With three
  // pictures at most, they don't reach those of the next id.
  const attachments = types.map((type, index) => ({
    id: Number(payInfoId) * 10 + index,
    type,
    path: `/onboarding/${type}.svg`,
  }))
  // The application refers to its pictures only by id, so the two have to be kept together.
  return { attachments, application: { info, attachmentIds: attachments.map(({ id }) => id) } }
}

/**
 * Only the channel states and what belongs to them; the papers come from filed.
 */
type Progress = Omit<Onboarding, 'attachments' | 'application'>

/**
 * Also the measure for isFinished, so changing wx or ali here changes what counts as finished.
 */
const FINISHED: Progress = { wx: 'WX_BRANCH_APPLY_SUCCESS', ali: 'ALI_AV_FRANCHISEE_SIGNED', payScore: 'APPROVED' }

/**
 * A function, so that each configuration gets an attachments list of its own.
 */
export const unfiled = (): Onboarding => ({ wx: 'UN_APPLY', ali: 'UN_APPLY', attachments: [] })

export const finished = (payInfoId: string, alias: string): Onboarding => ({
  ...FINISHED,
  ...filed(payInfoId, 'COMPANY', alias),
})

/** Without a merchant type nothing has been filed. */
type Story = [name: string, type?: MerchantType, progress?: Progress]

const WAITING: Progress = { wx: 'WAIT_SIGN', ali: 'WAIT_SIGN' }

/** By organization, newest first. */
const stories: Record<number, Story[]> = {
  2000: [
    ['晨光新店'],
    [
      '晨光食品',
      'COMPANY',
      {
        wx: 'FAIL',
        ali: 'WAIT_SIGN',
        newMchNameAlias: '晨光食品零售',
        wxRejectReasons: ['法人证件照片不清晰，请重新上传', '经营范围可能涉及特许经营，请补充声明'],
      },
    ],
    ['晨光小铺', 'PERSON', { wx: 'WAIT_SIGN', ali: 'FAIL', aliRejectReason: '支付宝账户的实名与证件姓名不一致' }],
    ['晨光商贸', 'COMPANY', { wx: 'NEED_VALID', ali: 'SIGNED' }],
    ['晨光果园', 'INDIVIDUAL', { wx: 'AUDITING', ali: 'ALI_AV_FRANCHISEE_SIGN_FAIL' }],
    ['晨光茶饮', 'INDIVIDUAL', { wx: 'SIGNED', ali: 'ALI_AV_FRANCHISEE_SIGNED', payScore: 'REJECTED' }],
    ['晨光科技', 'COMPANY', FINISHED],
    [
      '晨光早点',
      'INDIVIDUAL',
      { wx: 'FAIL', ali: 'FAIL', wxRejectReasons: ['营业执照信息与登记信息不符'], aliRejectReason: '营业执照已过期' },
    ],
    ['晨光书屋', 'PERSON', { wx: 'SIGNED', ali: 'SIGNED', payScore: 'PROCESSING' }],
    ['晨光鲜奶', 'COMPANY', { ...FINISHED, ali: 'WAIT_SIGN' }],
    ['晨光夜市', 'PERSON', { wx: 'IN_REVIEW', ali: 'IN_REVIEW' }],
  ],
  2100: [
    ['微信收款', 'COMPANY', WAITING],
    ['支付宝收款', 'COMPANY', WAITING],
  ],
  1200: [['云栖新零售', 'COMPANY', FINISHED]],
  720: [['青禾社区', 'INDIVIDUAL', FINISHED]],
}

/**
 * payScore isn't looked at: a configuration with both channels done is finished even if that was
 * rejected.
 */
export const isFinished = ({ wx, ali }: Progress) => wx === FINISHED.wx && ali === FINISHED.ali

/** What the organization has begun, oldest first. None of them is linked yet. */
export const begunBy = (organizationId: number) =>
  (stories[organizationId] ?? []).toReversed().map(([name, type, progress], index) => {
    // Counted from the oldest, so a story added at the top of the table leaves the other ids
    // alone. For organization 2000 the oldest of eleven gets 3200000 and the newest 3200010. An
    // organization has room for 100.
    const payInfoId = String(3_000_000 + organizationId * 100 + index)
    // Spread into a new object, because several stories share FINISHED or WAITING.
    const onboarding = type && progress ? { ...progress, ...filed(payInfoId, type, name) } : unfiled()
    return { payInfoId, payInfoName: `${name}（收直）`, onboarding }
  })
