import type { ExpectedGoodsFeedback, NotifyMessage } from '@/api/message'
import { isEmpty } from '@/utils/format'

export const feedbackTitle = ({ machineCode }: ExpectedGoodsFeedback) => `来自${isEmpty(machineCode)}的用户反馈`

export const alarmDate = ({ alarmTime }: NotifyMessage) => alarmTime?.split(' ')[0]

export const organizationOf = ({ organizationName, organizationId }: NotifyMessage) =>
  `${isEmpty(organizationName)}(${isEmpty(organizationId)})`
