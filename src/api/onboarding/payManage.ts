import { app } from '@/utils/address'
import { withData } from '@/utils/feedback'
import type { ApiResponse, Numeric, PageQuery, PageResult, Wire } from '@/utils/records'
import { read, write } from '@/utils/request'
import type { RegionNode } from '../cabinets/cabinet'

export type MerchantType = 'PERSON' | 'INDIVIDUAL' | 'COMPANY'

/** A private or a corporate account. */
export type AccountKind = 'PERSON' | 'CORPORATE'

export type AttachmentType =
  'LICENSE' | 'SPECIAL_QUALIFICATIONS' | 'FRONT' | 'REVERSE' | 'ADMIN_FRONT' | 'ADMIN_REVERSE' | 'AUTHORITY'

/** A pay configuration with the state of its onboarding. */
export type PayInfo = Wire<
  {
    payInfoId: string
    payInfoName: string
    payInfoSubType: MerchantType
    storeName: string
    emplaceStatus: 'UN_EMPLACE' | 'EMPLACE_ING' | 'EMPLACE_SUCCESS'
    /** While a channel works on the application it may report states that we don't know. */
    wxApplymentStatus: string
    aliApplymentStatus: string
    wxMchId: string
    aliAppId: string
    /** Only whether it is set matters. */
    mchIds: string | string[]
    wxRejectReasons: string[]
    aliRejectReason: string
    wxPayScoreBindStatus: string
    payScoreRejectReason: string
  },
  'payInfoId'
>

/** Every field that an application can have. */
interface SubMchFields {
  payInfoId: string
  subMerchantType: MerchantType | ''
  contactMobile: string
  adminEmail: string
  mchNameAlias: string
  storeName: string
  storeProvinceCode: string
  storeCityCode: string
  /** In a city without districts, the street or town. */
  storeDistrictCode: string
  storeAddress: string

  bussCertNo: string
  /** The name of the operator or legal representative on the licence. */
  bussCertValid: string
  mchName: string
  businessAdditionDesc: string

  legalCertType: number
  legalName: string
  legalCertNo: string
  legalCertValidBegin: string
  legalCertValidEnd: string
  isLegalCertAlwaysValid: 'YES' | 'NO'

  /** The super administrator is "1" the legal person, "2" an agent. */
  idHolderType: '1' | '2'
  adminCertType: number
  adminName: string
  adminCertNo: string
  adminCertValidBegin: string
  adminCertValidEnd: string
  isAdminCertAlwaysValid: 'YES' | 'NO'

  aliPayAccount: string
  aliPayAccountType: AccountKind
  /** The kind of the bank account that WeChat Pay pays into. */
  accountUsageType: AccountKind
  accountName: string
  accountNo: string
  /** The bank's code. */
  bankName: string
  bankAliasName: string
  bankBranchName: string
  bankProvince: string
  /** The name and the code of the last region of the bank's area. */
  banCity: string
  bankCode: string
}

export type SubMchInfo = Partial<SubMchFields>

export interface Application {
  subMchInfo: SubMchInfo
  subMchAttachment: Numeric[]
}

/** `newMchNameAlias` is what Alipay has changed the alias to. */
export type SavedInfo = Wire<SubMchFields & { newMchNameAlias: string }>

type Attachment = Wire<
  { subMchAttachmentId: Numeric; attachmentType: AttachmentType; storageUrl: string },
  'subMchAttachmentId'
>

export type SavedApplication = Wire<{ subMchInfo: SavedInfo; subMchAttachment: Attachment[] }>

interface FieldCheck {
  payInfoId: string
  subMerchantType: MerchantType | ''
  checkFiled: string
}

export interface BankQuery extends PageQuery {
  bankInfoWxType: AccountKind
  bankAlias?: string
}

export type Bank = Wire<{ bankAliasCode: string; bankAlias: string; needBankBranch: 'YES' | 'NO' }, 'bankAliasCode'>

export interface StoredPicture {
  payInfoId: string
  subMchAttachmentType: AttachmentType
  fileOssPath: string
  storageKey: string
  expiration: string
  bucket: string
}

export type WxSigning = Wire<{ signUrl: string; merchantName: string; signUser: string }>

/** The transfer by which a merchant proves to WeChat Pay that the account is theirs. */
export type WxTransfer = Wire<{
  accountName: string
  accountNo: string
  /** In fen. */
  payAmount: number
  destinationAccountNumber: string
  destinationAccountName: string
  destinationAccountBank: string
  city: string
  remark: string
  deadline: string
}>

const inQueryAndBody = <Fields extends object>(fields: Fields) => ({ query: fields, body: fields })

/** These answer false, with the reason as their message. */
const orItsMessage = (reply: ApiResponse<boolean | null>) => withData(reply, reply.message || undefined)

/** Whether the organization's way of payment allows configurations of its own. */
export const hasPermissionCheck = () => read<boolean | null>(app`/subMchPayInfoApp/hasPermissionCheck`)

/** Its reply counts the rows, and not the pages. */
export const getSecondaryMerchantsPage = (body: PageQuery) =>
  read<PageResult<PayInfo> | null>(app`/subMchPayInfoApp/getSecondaryMerchantsPage`, { body })

/** Gives the new configuration's id. */
export const addSecondaryMerchant = (payInfoName: string) =>
  write<string | null>(app`/subMchPayInfoApp/addSecondaryMerchant`, { body: { payInfoName } })

export const updateSubBasePayInfo = (body: { payInfoId: string; payInfoName: string }) =>
  write(app`/subMchPayInfoApp/updateSubBasePayInfo`, { body })

export const delSecondaryMerchant = (payInfoId: string) =>
  write(app`/subMchPayInfoApp/delSecondaryMerchant`, inQueryAndBody({ payInfoId }))

/** False if it is linked already. */
export const preCheckBeforeApply = (payInfoId: string) =>
  read<boolean | null>(app`/subMchPayInfoApp/preCheckBeforeApplySubMchPayInfoForOrg/${payInfoId}`, {
    query: { payInfoId },
  })

export const applySubMchPayInfoForOrg = (payInfoId: string) =>
  write(app`/subMchPayInfoApp/applySubMchPayInfoForOrg/${payInfoId}`, { body: { payInfoId } })

export const getLastSubMchInfoWithAttachment = (payInfoId: string) =>
  read<SavedApplication | null>(app`/subMchPayInfoApp/getLastSubMchInfoWithAttachment`, { query: { payInfoId } })

export const saveApplySubMchInfo = (body: Application) =>
  write<boolean | null>(app`/subMchPayInfoApp/tempSaveApplySubMchInfo`, { body, incidental: true }).then(orItsMessage)

export const createSubMch = (body: Application) =>
  write<boolean | null>(app`/subMchPayInfoApp/createSubMch`, { body }).then(orItsMessage)

// These two are asked as a field is left, and an overlay would swallow the tap that left it. True: it may be used.

export const getPreCheckFiled = (check: FieldCheck) =>
  read<boolean | null>(app`/subMchPayInfoApp/preCheckFiled`, { ...inQueryAndBody(check), hideLoading: true })

export const getPreCheckAliPayAccount = (query: { aliPayAccount: string; payInfoId: string }) =>
  read<boolean | null>(app`/subMchPayInfoApp/preCheckAliPayAccount`, { query, hideLoading: true })

/** The regions as Alipay knows them. */
export const getRegionTree = () => read<RegionNode[] | null>(app`/subMchPayInfoApp/getAliRegionTree`)

/** The streets and towns of a city without districts. */
export const getNextLevelRegions = (regionCode: string) =>
  read<RegionNode[] | null>(app`/subMchPayInfoApp/getNextLevelRegions`, { query: { regionCode, regionSourceType: 2 } })

/** Asked while the user types. */
export const getBankInfo = (body: BankQuery) =>
  read<PageResult<Bank> | null>(app`/subMchPayInfoApp/getBankInfo`, { body, hideLoading: true })

/** Makes a stored picture an attachment, and gives its id. */
export const uploadImageWithOssPath = (body: StoredPicture) =>
  write<Numeric | null>(app`/subMchPayInfoApp/uploadImageWithOssPath`, { body, incidental: true }).then(withData)

export const getWxSignUrl = (payInfoId: string) =>
  read<WxSigning | null>(app`/subMchPayInfoApp/getWxSignUrl`, { query: { payInfoId } })

export const getWxValidationUrl = (payInfoId: string) =>
  read<string | null>(app`/subMchPayInfoApp/getWxValidationUrl`, inQueryAndBody({ payInfoId }))

export const getWxValidationUrlByPayInfoId = (payInfoId: string) =>
  read<WxTransfer | null>(app`/subMchPayInfoApp/getWxValidationUrlByPayInfoId`, {
    method: 'POST',
    query: { payInfoId },
  })

/** Starts Alipay's registration again; false if that fails too. */
export const getFranchiseeEntry = (payInfoId: string) =>
  write<boolean | null>(app`/subMchPayInfoApp/avFranchiseeEntry`, inQueryAndBody({ payInfoId }))
