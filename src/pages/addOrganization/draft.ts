import type { NewOrganization } from '@/api/organizations/organizationSetup'
import type { Role } from '@/api/organizations/role'
import type { Maybe, Numeric } from '@/utils/records'
import type { OrgManageInfo } from '@/utils/storageUtil'
import { type BasicForm, basicInfoOf, isOfMerchant } from './basicInfo'
import { dealwithData, type OperationForm } from './operation'
import { flagsOf, type QuickCreation } from './quickCreate'

/**
 * The wizard's working copy. The first step owns it and hands it on, and each later step leaves its form in it. So it
 * outlives the way back and forth, and ends with the first step's page, however that is closed.
 */
export interface Draft {
  parent: OrgManageInfo
  basic: BasicForm
  operation?: OperationForm
  other?: QuickCreation
}

/** Takes the first step's form. What was chosen for the other type of organization no longer fits. */
export function takeBasicInfo(draft: Draft, basic: BasicForm) {
  const { operation } = draft
  if (operation && basic.organizationType !== draft.basic.organizationType) operation.payInfoIds = []
  if (operation && isOfMerchant(basic)) operation.rolesArr = []
  draft.basic = { ...basic, customTel: isOfMerchant(basic) ? basic.customTel : '' }
}

const idsOf = (roles: Role[]) => roles.map((role) => role.roleId)

export function creationRequest(draft: Required<Draft>, companyId: Maybe<Numeric>): NewOrganization {
  const { parent, basic, operation, other } = draft
  const isMerchant = isOfMerchant(basic)
  const flags = flagsOf(other.createModeList, isMerchant)
  const { customArea, ...info } = basicInfoOf(basic, companyId)
  const { organizationConfigs, ...given } = dealwithData(operation, isMerchant)
  const { area: adminArea, ...administrator } = other.defaultSysUser
  const { area: merchantArea, merchantRolesArr, ...merchant } = other.defaultMerchant
  const { area, ...merchantAdministrator } = other.defaultMerchantSysUser
  return {
    parentId: parent.organizationId,
    organizationType: basic.organizationType,
    companyOrganizationStatus: '1',
    ...info,
    // The back end may take the administrator's area from here, so the contact's own isn't sent.
    contactArea: adminArea,
    ...(isMerchant && { customArea }),
    ...given,
    orgRoleIds: idsOf(operation.rolesArr),
    organizationConfigs: {
      ...organizationConfigs,
      ...((isMerchant || flags.isCreateMerchant) && { companyNoticeConfig: true }),
    },
    ...flags,
    defaultSysUser: { ...administrator, contactArea: adminArea },
    defaultMerchant: { ...merchant, ...(flags.isCreateMerchant && { customArea: merchantArea }) },
    merchantRoleIds: idsOf(merchantRolesArr),
    defaultMerchantSysUser: { ...merchantAdministrator, ...(flags.isCreateMerchantAdminUser && { area }) },
  }
}
