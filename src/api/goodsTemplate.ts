import { app } from '@/utils/address'
import { withData } from '@/utils/feedback'
import type { Numeric } from '@/utils/records'
import { write } from '@/utils/request'
import type { ShelfDoor } from './doorGoods'

export interface TemplateSkuChange {
  skuType: 'ADD_TEMPLATE_SKU' | 'EDIT_TEMPLATE_SKU' | 'DEL_TEMPLATE_SKU'
  skuId: number
  /** In yuan. */
  price?: Numeric | null
  capacity?: Numeric | null
  skuGroupId?: Numeric | null
  stockThreshold?: Numeric | null
}

export interface TemplateApplyRequest {
  templateId: Numeric
  /** As last read. */
  version?: Numeric | null
  machineList: ShelfDoor[]
  /** Whether the template's value replaces the door's threshold, and the price and capacity of goods already on sale. */
  stockThreshold: boolean
  price: boolean
  capacity?: boolean
}

export const addTemplate = (body: { templateName: string; remark: string }) =>
  write<{ templateId: Numeric } | null>(app`/onsellTemplate/createTemplate`, { body }).then(withData)

export const saveTemplateGoods = (body: { templateId: Numeric; addSkuList: TemplateSkuChange[] }) =>
  write<unknown>(app`/onsellTemplate/saveOrUpdateTemplateSku`, { body })
