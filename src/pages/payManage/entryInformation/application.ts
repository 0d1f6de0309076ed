/*
 * Turns a draft into the application that is sent, and an application into the rows that the
 * merchant checks. The merchant type selects a list of steps, and `applicationOf` merges the
 * fields of those steps and joins their picture ids in the same order. A draft may hold values for
 * steps that its type doesn't have; they are left out here because those steps are never asked.
 * The account holder is worked out from the draft each time, with the saved bank account name
 * taking precedence while its holder is unchanged.
 */
import type { AccountKind, Application, BankQuery, MerchantType, SubMchInfo } from '@/api/onboarding/payManage'
import type { Maybe, Numeric } from '@/utils/records'
import { LONG_TERM } from './documents'
import { type Draft, holderName, type Paper, type Picture, usualKind } from './draft'
import { MERCHANT_TYPES } from './merchantTypes'

export type StepName = 'basic' | 'licence' | 'identity' | 'manager' | 'settlement'

/** What a step gives to the application, whatever its state. */
interface Step {
  getSubmitForm(draft: Draft): SubMchInfo
  /** A picture that is still missing is an empty text. */
  getSubmitImg?(draft: Draft): Numeric[]
}

const isPerson = ({ basic }: Draft) => basic.subMerchantType === 'PERSON'
/**
 * Reads only the first picture of the list; an empty list gives the empty text that marks a gap.
 */
const idOf = ([picture]: Picture[]) => picture?.subMchAttachmentId ?? ''
const idsOf = ({ photos }: Paper) => [idOf(photos.front), idOf(photos.reverse)]
/**
 * The long-term marker is a word for the form, not a date, so it is sent as an empty end together
 * with YES from `isAlways`.
 */
const endOf = ({ validEnd }: Paper) => (validEnd === LONG_TERM ? '' : validEnd)
const isAlways = ({ validEnd }: Paper) => (validEnd === LONG_TERM ? 'YES' : 'NO')

/**
 * A business takes the name from its licence, so whatever name its identity part holds is not
 * sent.
 */
const legalNameOf = (draft: Draft) => (isPerson(draft) ? draft.identity.name : draft.licence.bussCertValid)

export const holderOf = (draft: Draft, kind: AccountKind) =>
  holderName({ ...draft.basic, ...draft.licence, legalName: draft.identity.name }, kind)

/** A saved name stands for as long as the holder does. */
export function accountNameOf(draft: Draft) {
  const { accountUsageType, saved } = draft.settlement
  const holder = holderOf(draft, accountUsageType)
  // An empty saved name falls through to the holder. Comparing holders rather than kinds means
  // that a changed name on the licence or identity also drops the saved one.
  return (holder === saved.holder && saved.accountName) || holder
}

const STEPS: Record<StepName, Step> = {
  basic: {
    // `newMchNameAlias` is taken out so that it isn't sent. For a person the spread of `false`
    // adds nothing, so `adminEmail` is absent rather than empty.
    getSubmitForm: ({ basic: { adminEmail, newMchNameAlias: _, ...fields } }) => ({
      ...fields,
      storeName: fields.mchNameAlias,
      ...(fields.subMerchantType !== 'PERSON' && { adminEmail }),
    }),
  },
  licence: {
    getSubmitForm: ({ licence: { photo: _, qualifications: __, ...fields } }) => fields,
    // The licence photo leads, then the qualifications in their saved order.
    getSubmitImg: ({ licence }) => [...licence.photo, ...licence.qualifications].map((each) => each.subMchAttachmentId),
  },
  identity: {
    getSubmitForm: (draft) => ({
      legalCertType: draft.identity.certType,
      legalName: legalNameOf(draft),
      legalCertNo: draft.identity.certNo,
      legalCertValidBegin: draft.identity.validBegin,
      legalCertValidEnd: endOf(draft.identity),
      isLegalCertAlwaysValid: isAlways(draft.identity),
    }),
    getSubmitImg: ({ identity }) => idsOf(identity),
  },
  manager: {
    getSubmitForm({ licence, identity, manager, agent }) {
      // With type 1 the administrator is the legal person, whose name stands on the licence and
      // not in the identity part.
      const admin = manager.idHolderType === '2' ? agent : { ...identity, name: licence.bussCertValid }
      return {
        idHolderType: manager.idHolderType,
        adminName: admin.name,
        adminCertNo: admin.certNo,
        adminCertType: admin.certType,
        adminCertValidBegin: agent.validBegin,
        adminCertValidEnd: endOf(agent),
        isAdminCertAlwaysValid: isAlways(agent),
      }
    },
    getSubmitImg: ({ manager, agent }) => [idOf(manager.letter), ...idsOf(agent)],
  },
  settlement: {
    getSubmitForm(draft) {
      // `needsBranch` and `saved` serve the form alone and are no fields of the application.
      const { needsBranch: _, saved: __, ...fields } = draft.settlement
      return { ...fields, accountName: accountNameOf(draft) }
    },
  },
}

/**
 * The order here decides the order of the attachments. A type that isn't chosen yet gets the steps
 * of a business.
 */
export const stepsOf = (type: MerchantType | ''): StepName[] =>
  type === 'PERSON' ? ['basic', 'identity', 'settlement'] : ['basic', 'licence', 'identity', 'manager', 'settlement']

/** `standingIds` lead the attachments of every application. */
export function applicationOf(draft: Draft, payInfoId: string, standingIds: number[]): Application {
  const steps = stepsOf(draft.basic.subMerchantType).map((name) => STEPS[name])
  // Where two steps give the same field, the later step wins.
  const subMchInfo: SubMchInfo = Object.assign({ payInfoId }, ...steps.map((step) => step.getSubmitForm(draft)))
  // `??` replaces only a missing method's result. The empty texts of missing pictures survive to
  // this point, and the return below decides about them.
  const ids = steps.flatMap((step) => step.getSubmitImg?.(draft) ?? [])
  // A person's pictures count by position, so gaps stay: with standing ids 280 and 281 and only a
  // reverse side 2, the list is 280, 281, '', 2. A business's list closes up. A person has no
  // manager step, hence the fixed `idHolderType`.
  return isPerson(draft)
    ? { subMchInfo: { ...subMchInfo, idHolderType: '1' }, subMchAttachment: [...standingIds, ...ids] }
    : { subMchInfo, subMchAttachment: [...standingIds, ...ids.filter((id) => id !== '')] }
}

export const kindLabel = (kind: Maybe<AccountKind>) => (kind === 'PERSON' ? '对私' : '对公')

/** What the merchant checks before filing. */
export function summaryOf(info: SubMchInfo): { label: string; value?: string; tag?: string }[] {
  const holder = (kind: Maybe<AccountKind>, of: string) => ({
    value: holderName(info, kind) + of,
    tag: kindLabel(kind),
  })
  return [
    { label: '开店主体', value: MERCHANT_TYPES.find(({ value }) => value === info.subMerchantType)?.label },
    { label: '店铺简称', value: info.mchNameAlias },
    { label: '支付宝结算对象', ...holder(info.aliPayAccountType, '的支付宝账户') },
    { label: '支付宝结算账户', value: info.aliPayAccount },
    { label: '微信结算对象', ...holder(info.accountUsageType, '的开户银行') },
    { label: '微信结算账户', value: `${info.bankAliasName} ${info.accountNo}` },
  ]
}

/** The list goes by the merchant's type, not by the kind of account that a sole trader has chosen. */
export const bankQuery = (type: MerchantType | '', text: string): BankQuery => ({
  pageNum: 1,
  pageSize: 100,
  bankInfoWxType: usualKind(type),
  bankAlias: text.trim() || undefined,
})
