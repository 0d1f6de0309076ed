import { app } from '@/utils/address'
import { read } from '@/utils/request'

export const getStockoutData = () => read<number | null>(app`/stockApp/selectMachineOutStockCountApp`)
