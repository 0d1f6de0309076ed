import { app } from '@/utils/address'
import type { Numeric, Organization, Wire } from '@/utils/records'
import { read, write } from '@/utils/request'
import type { Operation } from './operation'
import type { OrganizationId } from './organization'

const hideLoading = true

export type OrganizationDetail = Organization &
  Wire<{
    organizationDesc: string
    detailAddress: string
    contactName: string
    contactTel: string
    contactArea: string
    customTel: string
    customArea: string
    /** The codes of its region, from the top level down. */
    address: Numeric[]
  }>

export type AuditStatus = 'WAIT_AUDIT' | 'PASS' | 'REJECT'

export type BusinessCertAttachment = Wire<
  { attachmentId: Numeric; storageUrl: string; url: string; auditStatus: AuditStatus; auditRemark: string },
  'attachmentId'
>

export type BusinessLicenseList = Wire<{
  /** The licence; one at most. */
  businessCertAttachmentList: BusinessCertAttachment[]
  otherAttachmentList: BusinessCertAttachment[]
}>

export interface NewAttachment {
  attachmentType: 'BUSINESS_LICENSE' | 'OTHER_QUALIFICATION_CERTIFICATE'
  storageBucket: string
  storageKey: string
  storageUrl: string
  storageExpire: string
  /** Neither for an organization that is yet to be created. */
  companyId?: Numeric
  organizationId?: OrganizationId
}

export interface BasicInfo {
  organizationName: string
  organizationDesc: string
  regionId: string
  detailAddress: string
  contactName: string
  contactTel: string
  contactArea: string
  /** The number that a merchant's consumers call. */
  customTel: string
  customArea?: string
  companyId: string
  /** The licence's, or "" without one, and then the other pictures'. */
  businessCertAttachmentIds: Numeric[]
}

export interface NewAdministrator {
  nickName: string
  /** The number that they log in with. */
  userName: string
  emailAddress: string
}

/** The three records are sent whether their flags are set or not. */
export interface NewOrganization extends BasicInfo, Operation {
  parentId: OrganizationId
  organizationType: '1' | '2'
  companyOrganizationStatus: '1'
  orgRoleIds: Numeric[]
  isCreateAdminUser: boolean
  defaultSysUser: NewAdministrator & { contactArea: string }
  isCreateMerchant: boolean
  defaultMerchant: { merchantName: string; desc: string; customerTel: string; customArea?: string }
  merchantRoleIds: Numeric[]
  isCreateMerchantAdminUser: boolean
  defaultMerchantSysUser: NewAdministrator & { area?: string }
}

/** Whether the organization has roles to hand down. */
export const getSelfRole = (query: { orgId: OrganizationId }) =>
  read<Wire<{ hasRole: boolean }> | null>(app`/organizationApp/findOrganizationById`, { query, hideLoading })

/** Refused if the name is taken. */
export const checkOrgName = (body: { organizationName: string; step: 'FIRST' }) =>
  read<null>(app`/organizationApp/preCheckOrganizationByStep`, { body, hideLoading })

export const getDetailInfo = (query: { id: OrganizationId }) =>
  read<OrganizationDetail | null>(app`/organizationApp/getOrganizationDetail`, { query, hideLoading })

export const insertOrganizationFrom = (body: NewOrganization) =>
  write(app`/organizationApp/insert`, { body, hideLoading })

export const editInfo = (body: BasicInfo & { organizationId: OrganizationId }) =>
  write(app`/organizationApp/edit`, { body, hideLoading })

export const queryBusinessList = ({ organizationId }: { organizationId: OrganizationId }) =>
  read<BusinessLicenseList | null>(
    app`/app/organizationBusinessCertAttachment/queryOrganizationBusinessCertAttachmentList/${organizationId}`,
    { hideLoading },
  )

/** Gives its `attachmentId`. It is an organization's only once a creation or an edit has named that. */
export const saveBusinessCertAttachment = (body: NewAttachment) =>
  write<Numeric | null>(app`/app/organizationBusinessCertAttachment/save`, { body, incidental: true })
