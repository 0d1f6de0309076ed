/*
 * Fetches the company's SKU audit count, which may be null.
 */
import { app } from '@/utils/address'
import type { Numeric } from '@/utils/records'
import { read } from '@/utils/request'

export const getAuditNum = () => read<Numeric | null>(app`/skuAuditBus/getSkuAuditNumForCompany`)
