import { app } from '@/utils/address'
import { withData } from '@/utils/feedback'
import type { Numeric, PageQuery, PageResult, Wire } from '@/utils/records'
import { read, write } from '@/utils/request'
import type { Sku } from '../goods/goods'
import type { DoorFilter } from '../shelves/deadlineWarning'
import type { ModelType, ShelfDoor } from '../shelves/doorGoods'

/** A named set of goods that takes the place of what doors sell. */
export type SkuTemplate = Wire<
  {
    templateId: Numeric
    templateName: string
    remark: string
    createTime: string
    skuCount: number
    /** Its revision, which each check and each application must name. */
    version: number
    modelType: ModelType
    /** The most goods that it may hold. */
    capacity: number
    /** In percent. */
    stockThreshold: number
  },
  'templateId'
>

export type TemplateSku = Sku & Wire<{ capacity: number; stockThreshold: number }>

/** One door. */
export type TemplateMachine = ShelfDoor &
  Wire<{
    machineName: string
    /** The door's number. */
    doorsNum: number
    sceneName: string
    /** How many goods it sells; only where doors are chosen. */
    skuCount: number
  }>

export interface TemplateSkuChange {
  skuType: 'ADD_TEMPLATE_SKU' | 'EDIT_TEMPLATE_SKU' | 'DEL_TEMPLATE_SKU'
  skuId: number
  /** In yuan. */
  price?: Numeric | null
  capacity?: Numeric | null
  skuGroupId?: Numeric | null
  stockThreshold?: Numeric | null
}

/** Whether the template's value replaces the door's threshold, and the price and capacity of goods already on sale. */
export interface ApplyScope {
  stockThreshold: boolean
  price: boolean
  capacity?: boolean
}

export interface TemplateApplyRequest extends ApplyScope {
  templateId: Numeric
  /** As last read. */
  version?: Numeric | null
  machineList: ShelfDoor[]
}

interface TemplateTexts {
  templateName: string
  remark: string
}

export const getListData = (query: PageQuery & { templateName: string }) =>
  read<PageResult<SkuTemplate> | null>(app`/onsellTemplate/selectTemplate`, { query })

export const getTemplateDetail = (templateId: Numeric) =>
  read<SkuTemplate | null>(app`/onsellTemplate/getTemplateInfoById/${templateId}`)

export const getTemplateGoods = (templateId: Numeric) =>
  read<TemplateSku[] | null>(app`/onsellTemplate/getTemplateSkuById/${templateId}`)

/** The goods of one library, to be added to a template. */
export const getLibraryGoods = (query: PageQuery & { skuGroupId: Numeric; skuName?: string; barcode?: string }) =>
  read<PageResult<Sku & Wire<{ groupName: string }>> | null>(app`/onsellTemplate/getNotTemplateSkuInfo`, { query })

/** The doors to which a template can be applied. */
export const getMachineList = (query: PageQuery & DoorFilter) =>
  read<PageResult<TemplateMachine> | null>(app`/onsellTemplate/getOrganizationMachineInfo`, { query })

export const getApplyMachine = (query: PageQuery & DoorFilter & { templateId: Numeric }) =>
  read<PageResult<TemplateMachine> | null>(app`/machineSkuTemplate/getMachineOnsellTemplatePage`, { query })

export const addTemplate = (body: TemplateTexts & { templateId?: '' }) =>
  write<{ templateId: Numeric } | null>(app`/onsellTemplate/createTemplate`, { body }).then(withData)

export const saveTemplateGoods = (body: { templateId: Numeric; addSkuList: TemplateSkuChange[] }) =>
  write<unknown>(app`/onsellTemplate/saveOrUpdateTemplateSku`, { body })

/** Makes a template with the goods of the one named. */
export const copyTemplate = (body: TemplateTexts & { templateId: Numeric }) =>
  write(app`/onsellTemplate/copyTemplateSkuInfoByTemplateId`, { body })

export const updateTemplate = (
  body: { templateId: Numeric } & ((TemplateTexts & { type: 'edit' }) | { stockThreshold: number }),
) => write(app`/onsellTemplate/updateTemplate`, { body })

export const deleteTemplate = (body: { templateIds: Numeric[] }) => write(app`/onsellTemplate/deleteTemplate`, { body })

/** A success says that the job was accepted; the doors change afterwards. */
export const applyTemplateMachine = (body: TemplateApplyRequest) =>
  write(app`/onsellTemplate/applySkuTemplateToMachine`, { body })

/** The doors keep their goods. */
export const deleteApplyMachine = (body: { templateId: Numeric; machineInfoList: ShelfDoor[] }) =>
  write(app`/machineSkuTemplate/delMachineOnsellTemplate`, { body })
