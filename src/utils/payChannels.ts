import type { Maybe } from './records'

/** Whether a channel in this state still takes an application. */
export const isOpenForEditing = (status: Maybe<string>) => status === 'UN_APPLY' || status === 'FAIL'
