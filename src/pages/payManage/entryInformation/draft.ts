// The application as it is being filled in. Each step writes into its own part and reads the others: no value is copied.
import type { AccountKind, AttachmentType, MerchantType, SavedApplication, SavedInfo } from '@/api/onboarding/payManage'
import { toNumber } from '@/utils/format'
import type { Maybe, Numeric } from '@/utils/records'
import { ID_CARD, LONG_TERM } from './documents'
import type { Locks } from './locks'

export interface Picture {
  url: string
  subMchAttachmentId: Numeric
}

/** An identity document. */
export interface Paper {
  certType: number
  photos: { front: Picture[]; reverse: Picture[] }
  name: string
  certNo: string
  validBegin: string
  /** A day, or `LONG_TERM`. */
  validEnd: string
}

type Texts<Name extends string> = Record<Name, string>

const BASIC = [
  'contactMobile',
  'adminEmail',
  'mchNameAlias',
  'newMchNameAlias',
  'storeProvinceCode',
  'storeCityCode',
  'storeDistrictCode',
  'storeAddress',
] as const
const LICENCE = ['bussCertNo', 'mchName', 'bussCertValid', 'businessAdditionDesc'] as const
const SETTLEMENT = [
  'aliPayAccount',
  'bankName',
  'bankAliasName',
  'bankBranchName',
  'bankProvince',
  'banCity',
  'bankCode',
  'accountNo',
] as const

export interface Draft {
  basic: Texts<(typeof BASIC)[number]> & { subMerchantType: MerchantType | '' }
  licence: Texts<(typeof LICENCE)[number]> & { photo: Picture[]; qualifications: Picture[] }
  /** Its name counts only for a person: that of a business stands on the licence. */
  identity: Paper
  manager: { idHolderType: '1' | '2'; letter: Picture[] }
  /** Of a super administrator who isn't the legal person. */
  agent: Paper
  settlement: Texts<(typeof SETTLEMENT)[number]> & {
    aliPayAccountType: AccountKind
    accountUsageType: AccountKind
    needsBranch: boolean
    /** The bank account's saved name, and the holder for whom it was saved. */
    saved: { accountName: string; holder: string }
  }
}

/** Whose account of that kind the money goes to. */
export function holderName(
  info: Pick<SavedInfo, 'subMerchantType' | 'legalName' | 'mchName' | 'bussCertValid'>,
  kind: Maybe<AccountKind>,
) {
  if (info.subMerchantType === 'PERSON') return info.legalName ?? ''
  return (kind === 'CORPORATE' ? info.mchName : info.bussCertValid) ?? ''
}

export const usualKind = (type: SavedInfo['subMerchantType']): AccountKind =>
  type === 'COMPANY' ? 'CORPORATE' : 'PERSON'

/** With nothing saved, or only a merchant type, every step is at its start. */
export function draftOf(
  { subMchInfo, subMchAttachment }: SavedApplication = {},
  locks?: Pick<Locks, 'ali' | 'wx'>,
): Draft {
  const info = subMchInfo ?? {}
  const subMerchantType = info.subMerchantType ?? ''
  const texts = <Name extends keyof SavedInfo>(names: readonly Name[]) =>
    Object.fromEntries(names.map((name) => [name, String(info[name] ?? '')])) as Texts<Name>
  const pictures = (type: AttachmentType) =>
    (subMchAttachment ?? [])
      .filter(({ attachmentType }) => attachmentType === type)
      .map(({ storageUrl, subMchAttachmentId }) => ({ url: storageUrl ?? '', subMchAttachmentId }))
  const last = (type: AttachmentType) => pictures(type).slice(-1)
  // Only a sole trader has a choice, so nobody else could mend a wrong kind. But what a channel has taken stands.
  const kind = (saved: Maybe<AccountKind>, isLocked?: boolean) =>
    ((isLocked || subMerchantType === 'INDIVIDUAL') && saved) || usualKind(subMerchantType)

  const paper = (whose: 'legal' | 'admin', always: Maybe<string>, photos: Paper['photos']): Paper => ({
    certType: toNumber(info[`${whose}CertType`]) || ID_CARD,
    photos,
    name: info[`${whose}Name`] ?? '',
    certNo: info[`${whose}CertNo`] ?? '',
    validBegin: info[`${whose}CertValidBegin`] ?? '',
    validEnd: always === 'YES' ? LONG_TERM : (info[`${whose}CertValidEnd`] ?? ''),
  })

  return {
    basic: { ...texts(BASIC), subMerchantType },
    licence: { ...texts(LICENCE), photo: last('LICENSE'), qualifications: pictures('SPECIAL_QUALIFICATIONS') },
    identity: paper('legal', info.isLegalCertAlwaysValid, { front: last('FRONT'), reverse: last('REVERSE') }),
    manager: { idHolderType: toNumber(info.idHolderType) === 2 ? '2' : '1', letter: last('AUTHORITY') },
    agent: paper('admin', info.isAdminCertAlwaysValid, { front: last('ADMIN_FRONT'), reverse: last('ADMIN_REVERSE') }),
    settlement: {
      ...texts(SETTLEMENT),
      aliPayAccountType: kind(info.aliPayAccountType, locks?.ali),
      accountUsageType: kind(info.accountUsageType, locks?.wx),
      needsBranch: !!info.bankBranchName,
      saved: { accountName: info.accountName ?? '', holder: holderName(info, info.accountUsageType) },
    },
  }
}
