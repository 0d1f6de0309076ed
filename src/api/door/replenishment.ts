import { app } from '@/utils/address'
import { Refusal } from '@/utils/errors'
import { withData } from '@/utils/feedback'
import { answered, type Numeric, type Wire } from '@/utils/records'
import { read, write } from '@/utils/request'
import type { OssUploadCredential } from '@/utils/upload/form'
import type { DoorRef, MachineId } from '../cabinets/cabinet'
import type { OnLineSku, SalesStatus, Sku } from '../goods/goods'

// A job is one run at one door, from the verification of its code to its submission.

export type JobId = number | string

/** A distribution against the picking list, a tally that counts and refills in one pass, a stock-taking. */
export type TallyingType = 'DISTRIBUTION' | 'ALL' | 'INVENTORY'

export const NOT_ACTIVATED = 132007
export const DOOR_OCCUPIED = 1301
export const SCAN_INVENTORY_RUNNING = 132015
export const WRONG_KIND_OF_CODE = 132004
export const NOT_ACTIVATABLE = 132005
export const ACTIVATION_REFUSED = 132006
export const JOB_ENDED = 41022
/** The back end gives nothing more for the job: it has ended, or can't be done. */
export const GOODS_WITHHELD = [50126, JOB_ENDED]

interface DoorByCode {
  machineCode: string
  doorNum: string
}

interface VerifyQuery {
  tallyingType: TallyingType
  shoppingCode: string
  /** With a typed cabinet code, which names no door. */
  doorNum?: string
  /** A correction of the stock from afar. */
  inventoryType?: 'LONG_INVENTORY'
}

export type PickingListState = Wire<{
  merchantId: number
  machineName: string
  /** "lock" for a locked picking list, empty without one; any other text is a list that isn't locked. */
  saveLock: string
  /** The list's goods that have been taken off shelf. */
  replenishmentSkuErrorList: Sku[]
}>

export type ShoppingCodeVerifyResult = DoorRef &
  DoorByCode &
  PickingListState &
  Wire<
    {
      merchantId: number
      doors: number
      replenishmentId: JobId
      inventoryId: JobId
      /** A photo is due before a distribution or tally starts. */
      inventoryPhoto: boolean
      /** A photo is due before it is submitted. */
      replenishmentPhoto: boolean
    },
    'merchantId' | 'inventoryId'
  >

/** Put in, take out. */
export type Direction = 'REPLENISHMENT' | 'REMOVE_SKU'

/** A goods of a distribution or tally. */
export type TallySku = Sku &
  Wire<{
    machineSkuStock: number
    /** What the picking list wants done. */
    replenishmentType: Direction
    operType: Direction | 'SOLD_OUT'
    operateType: Direction | 'SOLD_OUT'
    /** The quantity in a distribution; it begins as the picking list's. */
    confirmReplenish: number
    /** The quantity in a tally. */
    supplementNumber: number
    /** The stock as counted. */
    machineSkuInventoryFinalStock: number
    /** The stock after refilling. */
    machineSkuReplenishFinalStock: number
    /** 1 takes the goods off shelf with its withdrawal. */
    skuIsDown: number
    dynamicSalesStatus: SalesStatus
    categoryMainId: number
    categorySubId: number
    suggestReplenish: number
  }>

export interface TallySkuChange
  extends Pick<
    TallySku,
    | 'skuId'
    | 'skuName'
    | 'operateType'
    | 'skuIsDown'
    | 'price'
    | 'supplementNumber'
    | 'machineSkuReplenishFinalStock'
    | 'machineSkuInventoryFinalStock'
  > {
  operateSkuType: 'ADD_SKU' | 'UPDATE_SKU' | 'DEL_SKU'
  /** The quantity moved, or the final stock, as the merchant's setting has it entered. */
  finalReplenish: number
}

/** Where a photo was taken, in GCJ-02; the numbers are empty where the phone found no position. */
export interface Place {
  address: string
  lng: number | ''
  lat: number | ''
}

export interface TallySubmission extends DoorRef, Partial<Place> {
  machineCode?: string
  replenishmentId?: JobId | null
  skus: TallySkuChange[]
}

export type UnsalableSku = Sku &
  Wire<{
    stock: number
    showIcon: boolean
  }>

export type Inventory = Wire<
  {
    inventoryId: JobId
    inventoryTaskId: JobId
    machineId: MachineId
    /** A photo is due before the count is submitted. */
    inventoryPhotos: boolean | number
    onLineSkuList: OnLineSku[]
  },
  'inventoryId' | 'machineId'
>

export interface InventoryCount extends DoorRef, Pick<Inventory, 'inventoryId' | 'inventoryTaskId'> {
  onLineSku: { skuId: number; skuNum: number }[]
}

/** What a count that has no photo sends in its place. */
export const WITHOUT_PHOTO = { address: '', lng: '', lat: '', attachment: {} } as const

export interface Attachment {
  attachmentType: 1
  storageType: 'ALI'
  storageBucket: string
  storageKey: string
  storageUrl: string
  expire: string
  size: number
  sourceId: JobId
  tallyingTypeEnum: 'DISTRIBUTION' | 'INVENTORY'
}

type MerchantDoor = DoorRef & { merchantId: Numeric }

export const activityMachine = (code: string) =>
  write(app`/companyMachine/activityMachine/${code}`, { answers: [WRONG_KIND_OF_CODE, NOT_ACTIVATABLE] })

export const getMachineDoorNum = (query: { machineCode: string }) =>
  read<Wire<{ doors: number }> | null>(app`/replenishmentApp/getMachineDoorNumApp`, { query })

/** Opens a job. Nothing has to be verified where the reply is lost: the same call finds the job, or opens it anew. */
export const verifyByShoppingCode = (query: VerifyQuery, answers: number[]) =>
  write<ShoppingCodeVerifyResult | null>(
    app`/inventoryReplenishmentSkuApp/verifyByShoppingCode/${query.tallyingType}/${query.shoppingCode}`,
    // A correction's page opens its job by itself, and its question on leaving must not lie under the overlay.
    { query, answers, hideLoading: !!query.inventoryType, incidental: true },
  ).then(withData)

export const verifyReplenishmentData = (query: DoorByCode) =>
  read<PickingListState | null>(app`/replenishmentSkuApp/verifyReplenishmentApp`, { query })

/** Whoever opens a door stands before it, and sees whether that has to be tried again. */
const opening = { answers: [NOT_ACTIVATED], repeatable: true }

/** Gives the job's new `replenishmentId`. */
export const replenishmentOpenDoor = (query: DoorByCode) =>
  write<JobId | null>(app`/replenishmentSkuApp/replenishmentOpenDoor`, { query, ...opening })

/** Gives the job's new `inventoryId`. */
export const inventoryOpenDoor = (query: DoorByCode) =>
  write<JobId | null>(app`/inventoryApp/inventoryOpenDoor`, { query, ...opening })

export const getInventorySkuList = (query: MerchantDoor) =>
  read<TallySku[] | null>(
    app`/inventoryReplenishmentSkuApp/getSkuList/${query.merchantId}/${query.machineId}/${query.doorNum}`,
    { query, answers: GOODS_WITHHELD },
  )

export const getMerchantMachineDynamicSalesSkuList = (body: MerchantDoor & { dynamicSalesStatus: 'UNSALABLE' }) =>
  read<UnsalableSku[] | null>(app`/dynamicSalesSkuApp/getMerchantMachineDynamicSalesSkuList`, {
    body,
    hideLoading: true,
  })

/** The goods on sale at a door. */
export const getGoodsList = (query: DoorRef & { skuName?: string; barcode?: string }) =>
  read<Wire<{ onLineSkuList: OnLineSku[] }> | null>(app`/onLineSkuApp/selectMachineSkuInOnLine`, { query })

// The pages that submit a job find out by themselves whether it has arrived.

/** Submits a distribution. */
export const addGoods = (body: TallySubmission) =>
  write(app`/replenishmentSkuApp/addReplenishmentDetailSkuApp`, { body, repeatable: true })

/** Submits a tally. */
export const submitInventoryReplenishment = (body: TallySubmission & { inventoryId: JobId }) =>
  write(app`/inventoryReplenishmentSkuApp/submitInventoryReplenishment`, { body, repeatable: true })

/** How many orders of the door aren't recognised yet, and so not taken off its stock. */
export const getTallyingOrderCount = (query: MerchantDoor & { tallyingType: TallyingType }) =>
  read<Numeric | null>(app`/merchantMachineTallyingOrderApp/getMerchantMachineTallyingOrderCount`, { query })

export const getInventoryData = (inventoryId: JobId, query: DoorByCode) =>
  read<Inventory | null>(app`/inventoryApp/selectOnLineSkuToInventoryNew/${inventoryId}`, {
    query,
    answers: GOODS_WITHHELD,
  }).then(withData)

export const submitInventoryData = (body: InventoryCount & (Place | typeof WITHOUT_PHOTO)) =>
  write(app`/inventoryApp/uploadInventoryPictures`, { body, repeatable: true })

/** Discards a stock-taking; one that has ended is none to discard. */
export const cleanInventory = (inventoryId: JobId) =>
  write(app`/inventoryApp/cleanInventory/${inventoryId}`, { incidental: true, answers: GOODS_WITHHELD }).catch(
    (error: unknown) => {
      if (error instanceof Refusal) return answered(null)
      throw error
    },
  )

export const getAliUrl = (query: { replenishmentId: JobId }) =>
  read<OssUploadCredential>(app`/replenishmentApp/getUploadAndLocationOssToken`, { query, answers: GOODS_WITHHELD })

export const getInventoryAliUrl = (query: { inventoryId: JobId }) =>
  read<OssUploadCredential>(app`/inventoryApp/getUploadInventoryId`, { query, answers: GOODS_WITHHELD })

/** Hands a photo to the recognition; `sendResult` says whether it was accepted. */
export const aiAttachmentNew = (body: Attachment) =>
  write<Wire<{ sendResult: boolean }> | null>(app`/attachmentApp/aiAttachmentNew`, { body, incidental: true })
