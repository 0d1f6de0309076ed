import { settings } from '@/settings'
import { getCompanyId } from './storageUtil'

/** Its consumers have mini programs of their own, and its reminders their own price and wording. */
export const isPartnerCompany = () => String(getCompanyId()) === settings.partnerCompanyId
