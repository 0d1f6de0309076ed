import type { AttachmentType, SubMchInfo } from '../../../src/api/onboarding/payManage'
import type { Code } from '../dictionaries'

export type ChannelState = Code<'pay_info_pay_applyment_status'>

export interface Attachment {
  id: number
  type: AttachmentType
  /** Below `/local`. */
  path: string
}

/** A configuration's way through WeChat Pay and Alipay. */
export interface Onboarding {
  wx: ChannelState
  ali: ChannelState
  /** Every picture that was registered, also those that the application no longer lists. */
  attachments: Attachment[]
  /** As it was last saved or filed. */
  application?: { info: SubMchInfo; attachmentIds: number[] }
  /** What Alipay has changed the store's alias to. */
  newMchNameAlias?: string
  wxRejectReasons?: string[]
  aliRejectReason?: string
  payScore?: 'UNAPPROVE' | 'PROCESSING' | 'APPROVED' | 'REJECTED'
}
