/*
 * Reads how many doors are short of goods, or null.
 */
import { app } from '@/utils/address'
import type { Numeric } from '@/utils/records'
import { read } from '@/utils/request'

export const getStockoutData = () => read<Numeric | null>(app`/stockApp/selectMachineOutStockCountApp`)
