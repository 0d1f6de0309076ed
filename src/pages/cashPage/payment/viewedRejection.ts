import { stored } from '@/utils/storageUtil'

/** The ids of the rejected transfers that were looked at. Their cards no longer point to them. */
export const [getViewedRejections, setViewedRejections] = stored<string[]>('rejectOrderId', [])
