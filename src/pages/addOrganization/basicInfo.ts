/*
 * Carries an organization's basic data between the back end and the form. `basicFormOf` fills the
 * form from a detail, `basicRules` check it, and `basicInfoOf` turns it into what is sent. The
 * organization's type travels in the form because the rules depend on it.
 */
import type { BasicInfo, NewOrganization, OrganizationDetail } from '@/api/organizations/organizationSetup'
import { MAINLAND } from '@/utils/patterns'
import type { Maybe, Numeric } from '@/utils/records'
import { required, when } from '@/utils/rules'
import { attachmentIdsOf, type Licences } from './licences'
import { isContactNumber, WRONG_NUMBER } from './phones'

/**
 * The two omitted fields aren't edited as such: `basicInfoOf` works them out from the pictures and
 * the company's id.
 */
export interface BasicForm extends Required<Omit<BasicInfo, 'companyId' | 'businessCertAttachmentIds'>> {
  organizationType: NewOrganization['organizationType']
  /** Null until the pictures have been loaded, or their page has answered. */
  businessLicenseList: Licences | null
}

export const isOfMerchant = ({ organizationType }: Pick<BasicForm, 'organizationType'>) => organizationType === '2'

/** Without a detail, the empty form. */
export const basicFormOf = (
  organizationType: BasicForm['organizationType'],
  detail?: OrganizationDetail,
  businessLicenseList: Licences | null = null,
): BasicForm => ({
  organizationType,
  organizationName: detail?.organizationName ?? '',
  organizationDesc: detail?.organizationDesc ?? '',
  regionId: String(detail?.address?.at(-1) ?? ''),
  detailAddress: detail?.detailAddress ?? '',
  contactName: detail?.contactName ?? '',
  contactTel: detail?.contactTel ?? '',
  contactArea: detail?.contactArea || MAINLAND,
  customTel: detail?.customTel ?? '',
  customArea: detail?.customArea || MAINLAND,
  businessLicenseList,
})

/**
 * The number is judged by the area chosen in the same form, so the rule needs all the values.
 */
const numberIn = (area: 'contactArea' | 'customArea') => (number: string, values: BasicForm) =>
  !isContactNumber(number, values[area]) && WRONG_NUMBER

/**
 * The customer number is demanded only of an organization of type '2'.
 */
export const basicRules = {
  organizationName: [required('请输入名称')],
  contactName: [required('请输入负责人')],
  contactTel: [required('请输入负责人电话'), numberIn('contactArea')],
  customTel: [when<string, BasicForm>(isOfMerchant, required('请输入客服电话'), numberIn('customArea'))],
}

/** What a creation and an edit send of the form. */
export function basicInfoOf(form: BasicForm, companyId: Maybe<Numeric>): BasicInfo {
  const { organizationType: _, businessLicenseList, ...fields } = form
  // While the pictures are null, the company's id and the attachment ids both go out empty. Once
  // there is a list, id 12 is sent as '12', and even a list without pictures gives [''], the blank
  // first place.
  return {
    ...fields,
    companyId: businessLicenseList ? String(companyId ?? '') : '',
    businessCertAttachmentIds: businessLicenseList ? attachmentIdsOf(businessLicenseList) : [],
  }
}
