import { stored } from '@/utils/storageUtil'

/** The id of the rejected transfer that was looked at last. Its card no longer points to it. */
export const [getViewedRejection, setViewedRejection] = stored('rejectOrderId', '')
