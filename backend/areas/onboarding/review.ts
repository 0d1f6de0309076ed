// What is checked before an application is passed on to the channels.
import type { AttachmentType, SubMchInfo } from '../../../src/api/onboarding/payManage'
import type { Attachment } from '../../records/types/onboarding'
import { aliRegions, banksFor, streetsOf } from './lists'

/**
 * Tying the lists to the keys of SubMchInfo lets the type checker catch a misspelt field.
 */
type Field = keyof SubMchInfo

const OF_ALL: Field[] = [
  'subMerchantType',
  'contactMobile',
  'mchNameAlias',
  'storeName',
  'storeProvinceCode',
  'storeCityCode',
  'storeAddress',
  'legalCertType',
  'legalName',
  'legalCertNo',
  'legalCertValidBegin',
  'idHolderType',
  'aliPayAccount',
  'aliPayAccountType',
  'accountUsageType',
  'accountName',
  'accountNo',
  'bankName',
  'bankProvince',
  'banCity',
  'bankCode',
]
const OF_BUSINESS: Field[] = ['adminEmail', 'bussCertNo', 'bussCertValid', 'mchName', 'adminName', 'adminCertNo']

/**
 * A city that isn't found falls back to its province, so the field is wanted whenever that
 * province has children. City 441900 has none in the tree, but its streets make the field
 * necessary all the same.
 */
function needsDistrict({ storeProvinceCode, storeCityCode }: SubMchInfo) {
  const province = aliRegions.find(({ regionCode }) => regionCode === storeProvinceCode)
  const city = province?.children?.find(({ regionCode }) => regionCode === storeCityCode) ?? province
  return !!city?.children?.length || streetsOf(storeCityCode).length > 0
}

/** Why it can't be filed, if it can't. */
export function objectionTo(info: SubMchInfo, attachments: Attachment[], wasRejectedByWeChat: boolean) {
  const isBusiness = info.subMerchantType !== 'PERSON'
  const hasAgent = info.idHolderType === '2'
  // The subMerchantType picks the banks, not the accountUsageType: only a COMPANY gets the
  // corporate ones.
  const banks = banksFor(info.subMerchantType === 'COMPANY' ? 'CORPORATE' : 'PERSON')
  const bank = banks.find(({ bankAliasCode }) => bankAliasCode === info.bankName)
  const only = <T>(applies: boolean, ...items: T[]) => (applies ? items : [])

  // The order of this list decides which field is named, as only the first gap is reported. An
  // empty string counts as missing. An unknown bank also asks for bankBranchName, so the refusal
  // of the bank itself comes only once that is filled in.
  const missing = [
    ...OF_ALL,
    ...only(isBusiness, ...OF_BUSINESS),
    ...only<Field>(isBusiness && wasRejectedByWeChat, 'businessAdditionDesc'),
    ...only<Field>(needsDistrict(info), 'storeDistrictCode'),
    ...only<Field>(info.isLegalCertAlwaysValid !== 'YES', 'legalCertValidEnd'),
    ...only<Field>(hasAgent && info.isAdminCertAlwaysValid !== 'YES', 'adminCertValidBegin', 'adminCertValidEnd'),
    ...only<Field>(bank?.needBankBranch !== 'NO', 'bankBranchName'),
  ].find((name) => !info[name])
  if (missing) return `进件资料不完整：${missing}`
  if (!bank) return '不支持该开户银行'

  // A business account must bear mchName if it is CORPORATE and bussCertValid otherwise; a PERSON
  // is compared with legalName whatever the usage.
  const business = info.accountUsageType === 'CORPORATE' ? info.mchName : info.bussCertValid
  if (info.accountName !== (isBusiness ? business : info.legalName)) return '开户名称与主体不一致'

  const lacking = [
    ...only<AttachmentType>(true, 'FRONT', 'REVERSE'),
    ...only<AttachmentType>(isBusiness, 'LICENSE'),
    ...only<AttachmentType>(hasAgent, 'AUTHORITY', 'ADMIN_FRONT', 'ADMIN_REVERSE'),
  ].find((type) => !attachments.some((attachment) => attachment.type === type))
  // The result is undefined when nothing is lacking, which tells the caller that there is no
  // objection.
  return lacking && `缺少附件：${lacking}`
}
