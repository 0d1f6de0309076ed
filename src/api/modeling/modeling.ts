import { app } from '@/utils/address'
import { withData } from '@/utils/feedback'
import type { Maybe, Numeric, PageQuery, PageResult, Wire } from '@/utils/records'
import { read, write } from '@/utils/request'
import type { OssUploadCredential } from '@/utils/upload/form'
import type { Sku } from '../goods/goods'

export type SlotCode = 'FRONT' | 'BACK' | 'SIDE_1' | 'SIDE_2' | 'REFER_1' | 'REFER_2' | 'BARCODE'

/** One photo of a stored application. */
export type ModelingAttachment = Wire<{
  skuAuditAttachmentId: number
  attachmentType: SlotCode
  attachmentExtUrl: string
  fileName: string
  storageBucket: string
  storageKey: string
  skuImageTemporaryRecordId: number
  /** "UN_PASS" marks a photo that the platform refused. */
  auditStatus: string
  auditRemark: string
}>

/** A request to teach the cabinets a new goods. */
export type ModelingApplication = Wire<
  {
    skuAuditId: number
    status: string
    rejectLevel: 'REJECT_COMPANY' | 'REJECT_PLATFORM'
    rejectRemark: string
    /** It has failed, and another has taken its place. */
    isResubmit: boolean
    organizationId: number
    skuName: string
    spec: number
    specUnit: string
    isAllowBarcode: boolean
    barcode: string
    /** In yuan. */
    price: number
    /** In cm, as are width and height. */
    length: number
    width: number
    height: number
    remark: string
    skuBrandName: string
    skuBrandId: number
    packageType: string
    categoryMainId: number
    categorySubId: number
    skuDesc: string
    updateTime: number
    skuAuditAttachmentBusBOList: ModelingAttachment[]
    /** These three are in list rows only. */
    frontUrl: string
    submitBy: string
    timeForShow: string
  },
  'skuAuditId'
>

/** What the applicant says of the goods. Brand, package, category and description only travel along. */
export interface ModelingGoods
  extends Pick<
    ModelingApplication,
    'skuBrandName' | 'skuBrandId' | 'packageType' | 'categoryMainId' | 'categorySubId' | 'skuDesc'
  > {
  isAllowBarcode: boolean
  barcode: string
  skuName: string
  spec: string
  specUnit: string
  price: string
  remark: string
  length: string
  width: string
  height: string
}

export interface SavedAttachment {
  storageUrl: string
  attachmentType: SlotCode
  fileName: Maybe<string>
  storageBucket: Maybe<string>
  storageKey: Maybe<string>
  uploadType: 'APP'
  /** Empty for a new photo. */
  skuAuditAttachmentId: Numeric
  skuImageTemporaryRecordId: Maybe<Numeric>
}

export interface SavedApplication extends ModelingGoods {
  skuAuditId: string
  status: 'DRAFT' | 'SUBMIT'
  /** The failed application that this one replaces. */
  resubmitSkuAuditId?: string
  skuAuditAttachmentBusBOList: SavedAttachment[]
}

export interface NewImageRecord {
  attachmentExtUrlBefore: string
  attachmentType: SlotCode
  fileNameBefore: string
  storageBucketBefore: string
  storageTypeBefore: 'ALI'
  uploadType: 'APP'
  skuAuditId: string
}

/** An uploaded photo on its way to the processed picture that an application keeps. */
export type ModelingImageRecord = Wire<
  {
    skuImageTemporaryRecordId: number
    attachmentType: SlotCode
    fileNameBefore: string
    /** Empty while the photo is being processed. */
    attachmentExtUrlAfter: string
    storageBucketAfter: string
    storageKeyAfter: string
  },
  'skuImageTemporaryRecordId'
>

interface ModelingQuery extends PageQuery {
  skuName: string
  barcode: string
  /** Only what waits for the user. */
  isAudit: boolean
  status: string
}

export type StatusCounts = Wire<{ skuAuditStatusNumBOS: Wire<{ modelingStatus: string; num: number }>[] }>

export interface CompanyAudit {
  skuAuditBusId: string
  isPass: boolean
  rejectRemark: string
}

export const getAuditNum = () => read<Numeric | null>(app`/skuAuditBus/getSkuAuditNumForCompany`)
export const getModelingList = (query: ModelingQuery) =>
  read<PageResult<ModelingApplication> | null>(app`/skuAuditBus/page`, { query })
export const getSubTabsNum = () => read<StatusCounts | null>(app`/skuAuditBus/getSkuAuditNumForStatus`)
export const readAll = () => write(app`/skuAuditBus/isRead`, { incidental: true })

export const isAutoAudit = () => read<boolean | null>(app`/skuAuditBus/isAutoAudit`)
export const setAutoAudit = (query: { isAutoAudit: boolean }) => write(app`/skuAuditBus/changeAutoAudit`, { query })
export const companyAudit = (body: CompanyAudit) => write(app`/skuAuditBus/auditStatus`, { body })

/** Photos are filed under this id before their application is saved. */
export const getReadyModelingId = () => read<Numeric | null>(app`/skuAuditBus/addForId`).then(withData)
export const getModelingDetail = (query: { skuAuditBusId: string }) =>
  read<ModelingApplication | null>(app`/skuAuditBus/getInfoBySkuAuditBusId`, { query })
/** The goods that the platform already holds under a barcode. */
export const checkBarcode = (query: { barcode: string }) =>
  read<Sku[] | null>(app`/skuForApp/selectStockChangeApp`, { query })
export const createModeling = (body: SavedApplication) => write(app`/skuAuditBus`, { body, repeatable: true })
export const updateModeling = (body: SavedApplication) => write(app`/skuAuditBus/update`, { body, repeatable: true })

export const getAliConfig = (skuAuditBusId: string) =>
  read<OssUploadCredential | null>(app`/skuAuditBus/getModelingPicOssToken`, { query: { skuAuditBusId } })
export const temporaryFile = (body: NewImageRecord) =>
  write<ModelingImageRecord | null>(app`/skuImageTemporaryRecord/add`, { body, incidental: true }).then(withData)
/** Also awaited while the next picture is being cropped on a page above. */
export const getImageUrl = (query: { skuImageTemporaryRecordId: number }, hideLoading: boolean) =>
  read<ModelingImageRecord | null>(app`/skuImageTemporaryRecord/getInfo`, { query, hideLoading, appWide: true })
