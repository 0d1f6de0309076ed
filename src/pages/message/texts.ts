/*
 * Builds the short texts shown for messages and feedback, passing names and ids through isEmpty so
 * that a missing one is handled there.
 */
import type { ExpectedGoodsFeedback, NotifyMessage } from '@/api/messages/message'
import { datePart } from '@/utils/dates'
import { isEmpty } from '@/utils/format'

export const feedbackTitle = ({ machineCode }: ExpectedGoodsFeedback) => `来自${isEmpty(machineCode)}的用户反馈`

export const alarmDate = ({ alarmTime }: NotifyMessage) => datePart(alarmTime)

export const organizationOf = ({ organizationName, organizationId }: NotifyMessage) =>
  `${isEmpty(organizationName)}(${isEmpty(organizationId)})`
