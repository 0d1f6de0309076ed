import { perWorld } from '../world'
import type { Code } from './dictionaries'

/** A request to teach the cabinets a new goods. */
export interface ModelingApplication {
  skuAuditId: number
  organizationId: number
  skuName: string
  status: Code<'modeling_status'>
  /** Whether the applicant has seen it in its present status. */
  isRead: boolean
}

const cases: Pick<ModelingApplication, 'skuName' | 'status' | 'isRead'>[] = [
  { skuName: '半山叶桂花乌龙茶500ml', status: 'SUCCESS', isRead: false },
  { skuName: '脆脆谷黄瓜味薯片70g', status: 'FAIL', isRead: false },
  { skuName: '醒晨燕麦拿铁268ml', status: 'AUDIT_PLATFORM', isRead: true },
]

export const applicationsOf = perWorld('modelingApplications', (world): ModelingApplication[] =>
  (world.persona === 'busy' ? world.organizations : []).flatMap(({ organizationId }) =>
    cases.map((each, index) => ({ skuAuditId: organizationId * 100 + index, organizationId, ...each })),
  ),
)
