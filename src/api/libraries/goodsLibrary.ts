import { app } from '@/utils/address'
import type { Maybe, Numeric, PageQuery, PageResult, Wire } from '@/utils/records'
import { read, write } from '@/utils/request'
import type { GoodsSearch } from '@/utils/stockCount'
import type { Sku, SkuGroup } from '../goods/goods'

interface LibraryRef {
  skuGroupId: Numeric
}

export interface NewLibrary {
  groupName: string
  remark: string
  isDefault: 'IS_DEFAULT' | 'UN_IS_DEFAULT'
  /** It starts with the goods of `copySkuGroupId`. */
  copyType: boolean
  copySkuGroupId: Numeric
}

export interface LibraryChange extends LibraryRef, Pick<SkuGroup, 'groupName' | 'remark'> {
  isDefault: NewLibrary['isDefault']
  organizationId: Maybe<Numeric>
}

export interface LibraryDeletion {
  organizationId: Maybe<Numeric>
  skuGroupIdList: number[]
}

/** What a removal would meet: "IS_SUCCESS" nothing, "IS_ON_LINE_SKU" goods that are on sale. */
export type RemovalCheck = Wire<{ remindDel: string }>

export type LibrarySku = Sku &
  Wire<{
    /** The name of the library that lists it. */
    groupName: string
    skuSourceId: number
    /** Only an "UN_NORMAL" goods can be renamed. */
    skuType: string
  }>

interface SourceQuery extends GoodsSearch, PageQuery {
  groupSourceId: Numeric
  /** The library that is to take the goods; or else the kind of warning that they are picked for. */
  skuGroupId?: Numeric
  sourceType?: 'HOT_SKU' | 'ADVENT_SKU'
}

export interface PriceChange extends LibraryRef, Pick<LibrarySku, 'skuName' | 'skuSourceId' | 'skuType'> {
  skuId: Numeric
  /** In yuan. */
  price: number
}

export interface GoodsAddition extends LibraryRef {
  /** Each names the library that it is taken from. */
  skuBoList: Pick<LibrarySku, 'price' | 'skuGroupId' | 'skuId' | 'skuName' | 'skuSourceId'>[]
}

/** 1 if all were added. */
export type AddResult = Numeric | Wire<{ PRICE_ERROR: Wire<{ skuName: string }>[] }>

export interface GoodsRemoval extends LibraryRef {
  skuId: number[]
}

export type LibraryOrganization = Wire<
  { organizationId: number; organizationName: string; organizationDesc: string; organizationInType: string },
  'organizationId'
>

export interface Grant extends LibraryRef {
  organizationIds: number[]
}

export type LibraryCabinet = Wire<
  { machineId: number; machineName: string; machineCode: string; sceneName: string },
  'machineId'
>

export interface Binding extends LibraryRef {
  machineIds: number[]
}

type OrganizationQuery = LibraryRef & PageQuery & { organizationName: string }

/** `machineCode` is a piece of the code or the name. */
export type CabinetQuery = LibraryRef & PageQuery & { machineCode: string }

/** Without `organizationId`, those of the current organization. */
export const getLibraryList = (
  query: PageQuery & { groupName?: string; organizationId?: Maybe<Numeric> },
  hideLoading = false,
) => read<PageResult<SkuGroup> | null>(app`/skuGroupApp/getSkuGroupApp`, { query, hideLoading })

/** Gives its id. */
export const createLibrary = (body: NewLibrary) => write<Numeric | null>(app`/skuGroupApp/addSkuGroupApp`, { body })

export const getLibraryDetail = (query: LibraryRef) =>
  read<SkuGroup | null>(app`/skuGroupApp/getSkuGroupBySkuGroupIdApp`, { query })

export const updateLibrary = (body: LibraryChange) =>
  write(app`/skuGroupApp/updateSkuGroupApp`, { method: 'PUT', body })

export const deleteVerify = (body: LibraryDeletion) =>
  read<RemovalCheck | null>(app`/skuGroupApp/groupCheckoutDelApp`, { method: 'DELETE', body })

export const deleteLibrary = (body: LibraryDeletion) =>
  write<boolean>(app`/skuGroupApp/delSkuGroupApp`, { method: 'DELETE', body })

export const getLibraryGoods = (query: LibraryRef & GoodsSearch & PageQuery & { organizationId: Maybe<Numeric> }) =>
  read<PageResult<LibrarySku> | null>(app`/skuGroupApp/getSkuToGroupApp`, { query })

export const updateGoodsInfo = (body: PriceChange) =>
  write(app`/skuGroupApp/updateSkuToGroupApp`, { method: 'PUT', body })

/** The libraries from which that one may take goods; with an empty id, those that may be copied. */
export const getSelectLibraryList = (query: LibraryRef & { organizationId: Maybe<Numeric>; groupName?: string }) =>
  read<SkuGroup[] | null>(app`/skuGroupApp/selectGroupApp`, { query })

export const getAddGoodsList = (query: SourceQuery) =>
  read<PageResult<LibrarySku> | null>(app`/skuGroupApp/showChooseSkuApp`, { query })

/** Goods that the library has already take the new price. */
export const addGoods = (body: GoodsAddition) => write<AddResult | null>(app`/skuGroupApp/addSkuToGroupApp`, { body })

export const deleteGoodsVerify = (body: GoodsRemoval) =>
  read<RemovalCheck | null>(app`/skuGroupApp/getDownOrganizationToSkuApp`, { body })

export const deleteGoods = (body: GoodsRemoval) => write(app`/skuGroupApp/delSkuToGroupApp`, { method: 'DELETE', body })

export const getOrganizationList = (query: OrganizationQuery) =>
  read<PageResult<LibraryOrganization> | null>(app`/skuGroupApp/getOrganizationInGroupApp`, { query })

/** Those that don't have the library yet. */
export const getSelectOrganizationList = (query: OrganizationQuery) =>
  read<PageResult<LibraryOrganization> | null>(app`/skuGroupApp/getOrganizationNotInGroupApp`, { query })

export const addOrganization = (body: Grant) => write<boolean>(app`/skuGroupApp/skuGroupToOrganizationApp`, { body })

/** False while a cabinet of theirs sells goods of the library. */
export const deleteOrganizationVerify = (body: Grant) =>
  read<boolean>(app`/skuGroupApp/delSkuGroupToOrganizationCheckoutApp`, { body })

export const deleteOrganization = (body: Grant) => write(app`/skuGroupApp/delSkuGroupToOrganizationApp`, { body })

export const getMachineList = (body: CabinetQuery) =>
  read<PageResult<LibraryCabinet> | null>(app`/skuGroupMachineApp/page`, { body })

export const queryNotRelatedMachine = (body: CabinetQuery) =>
  read<PageResult<LibraryCabinet> | null>(app`/skuGroupMachineApp/queryNotRelatedMachine`, { body })

/** Binds the cabinets, which may then put the library's goods on sale. */
export const skuGroupMachineApp = (body: Binding) => write<boolean>(app`/skuGroupMachineApp/add`, { body })

/** With `sync`, what they sell from the library is taken off sale too. */
export const skuGroupMachineAppRemove = (body: Binding & { sync: boolean }) =>
  write<boolean>(app`/skuGroupMachineApp/remove`, { body })
