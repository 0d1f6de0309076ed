import { $SDK } from '@/platform/analytics'
import { onHide, onShow } from '@/stack'
import { getOrganizationId, getOrganizationInfo, getOrgManageInfo, type OrgManageInfo } from '@/utils/storageUtil'

/**
 * The organization that is managed or created under; for a typed address, the current one. The first page of the
 * management and of the wizard take it from here, as they survive a reload. They hand it on to all others.
 */
export const managedOrganization = (): OrgManageInfo =>
  getOrgManageInfo() ?? getOrganizationInfo() ?? { organizationId: '' }

export const isCurrent = ({ organizationId }: OrgManageInfo) => String(organizationId) === String(getOrganizationId())

export const LEAVING = { content: '退出编辑将不会保留信息，确定要操作吗？' }

/** The wizard and the management both end there, with all their pages. */
export const TO_MINE = { backTo: '/pages/my/my' } as const

export function reportViews(name: string) {
  onShow(() => $SDK.onPageBegin(name))
  onHide(() => $SDK.onPageEnd(name))
}
