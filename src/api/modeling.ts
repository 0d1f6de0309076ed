import { app } from '@/utils/address'
import { read } from '@/utils/request'

export const getAuditNum = () => read<number | null>(app`/skuAuditBus/getSkuAuditNumForCompany`)
