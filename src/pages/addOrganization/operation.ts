/*
 * Turns what is stored of an organization's operation into a form, and the form into what is sent.
 * operationFormOf lays the stored values over those of newOperation, and dealwithData goes the
 * other way. In both directions inventoryTallyType decides which of the two tally panels counts.
 * isSameOperation runs two forms through dealwithData, so an answer that wouldn't be sent is no
 * change. The form may hold null for some settings, so operationRules have to pass before anything
 * is sent.
 */
import type { SkuGroup } from '@/api/goods/goods'
import type { CommonConfigs, OperateDetail, Operation, TallyConfigs } from '@/api/organizations/operation'
import type { Role } from '@/api/organizations/role'
import { settings } from '@/settings'
import { toNumber } from '@/utils/format'
import type { Maybe, Numeric } from '@/utils/records'
import { required, when } from '@/utils/rules'
import { type FunctionAuth, isArraysEqual, menuIdsOf } from './choices'

/**
 * Takes in the keys of TallyConfigs that end in Photo. scenesOf and tallyConfigsOf name the scenes
 * one by one, so a new key has to be added there too.
 */
export type PhotoScene = keyof TallyConfigs & `${string}Photo`

/** What is set within one mode of tallying. */
export interface TallyPanel extends Pick<TallyConfigs, 'usedReplenishment' | 'replenishmentType'> {
  photoList: PhotoScene[]
}

/** Where a stored organization lacks one of these, it is null, and the form asks for it. */
type Asked = 'tallyType' | 'outStorageThreshold' | 'skuLiquor' | 'unFriendLock'
/**
 * Null is kept apart from false and 0, which are answers.
 */
type Answers = { [Name in Asked]: CommonConfigs[Name] | null }

export interface OperationForm extends Answers, Required<Omit<CommonConfigs, Asked>> {
  functionAuth: FunctionAuth | null
  /**
   * Whole groups are kept here, though only their skuGroupId is sent.
   */
  goodsLibraryArr: SkuGroup[]
  /** Only a new organization is given roles. */
  rolesArr: Role[]
  payInfoIds: string[]
  inventoryTallyType: number
  /**
   * Both panels stand side by side, so a change of inventoryTallyType alone loses no answer of the
   * other one.
   */
  independentTallying: TallyPanel
  unifiedTallying: TallyPanel
}

export const ORDER_LIMITS = [0, 1, 2]

/**
 * A function, so that each form gets arrays and panels of its own and a change to one can't reach
 * another.
 */
export const newOperation = (): OperationForm => ({
  functionAuth: null,
  goodsLibraryArr: [],
  rolesArr: [],
  payInfoIds: [],
  tallyType: 1,
  merchantSellComputeRule: 1,
  outStorageThreshold: 50,
  skuLiquor: false,
  unFriendLock: false,
  thirdMerchantId: '',
  allowSettleingOrder: 0,
  allowAlipaySettleingOrder: 0,
  allowWechatSettleingOrder: 0,
  inventoryTallyType: 1,
  independentTallying: { usedReplenishment: true, replenishmentType: 1, photoList: [] },
  unifiedTallying: { usedReplenishment: false, replenishmentType: 2, photoList: [] },
})

/**
 * Any mode but 2 falls to the independent panel.
 */
const panelName = (mode: number) => (mode === 2 ? 'unifiedTallying' : 'independentTallying')

/** Only a tally has a counting part of its own. */
const scenesOf = (mode: number): PhotoScene[] =>
  mode === 2 ? ['tallyPhoto', 'inventoryPhoto', 'inventoryBeforePhoto'] : ['tallyPhoto', 'inventoryPhoto']

type Configs = NonNullable<OperateDetail['configs']>

/**
 * Fills only the panel of the stored mode; the other one keeps the values of newOperation.
 */
function merchantsOwn(configs: Configs): Partial<OperationForm> {
  const inventoryTallyType = toNumber(configs.inventoryTallyType, 1)
  // The fallbacks have to be those of the same mode: for mode 2 they are false and 2, for mode 1
  // true and 1.
  const defaults = newOperation()[panelName(inventoryTallyType)]
  const limit = toNumber(configs.allowSettleingOrder)
  return {
    allowSettleingOrder: ORDER_LIMITS.includes(limit) ? limit : 0,
    allowAlipaySettleingOrder: toNumber(configs.allowAlipaySettleingOrder),
    allowWechatSettleingOrder: toNumber(configs.allowWechatSettleingOrder),
    inventoryTallyType,
    [panelName(inventoryTallyType)]: {
      usedReplenishment: configs.usedReplenishment ?? defaults.usedReplenishment,
      replenishmentType: toNumber(configs.replenishmentType, defaults.replenishmentType),
      photoList: scenesOf(inventoryTallyType).filter((scene) => configs[scene]),
    },
  }
}

interface Subject {
  isMerchant: boolean
  /** The caller's own organization, which can't change what it was given. */
  isOwn?: boolean
}

const numberOrNull = (value: Maybe<Numeric>) => (value === undefined || value === null ? null : toNumber(value))

/**
 * The order of the spreads matters: defaults first, stored values over them, a merchant's own
 * last. For the caller's own organization the given lists are left out and stay empty.
 */
export function operationFormOf(detail: OperateDetail, { isMerchant, isOwn }: Subject): OperationForm {
  const configs = detail.configs ?? {}
  const given = {
    functionAuth: { web: detail.webPerms ?? [], app: detail.appPerms ?? [] },
    goodsLibraryArr: detail.groupInformationList ?? [],
    payInfoIds: (detail.payConfigInfoList ?? []).map(({ payInfoId }) => String(payInfoId)),
  }
  return {
    ...newOperation(),
    ...(!isOwn && given),
    tallyType: numberOrNull(configs.tallyType),
    merchantSellComputeRule: toNumber(configs.merchantSellComputeRule, 1),
    outStorageThreshold: numberOrNull(configs.outStorageThreshold),
    skuLiquor: configs.skuLiquor ?? null,
    unFriendLock: configs.unFriendLock ?? null,
    thirdMerchantId: configs.thirdMerchantId ?? '',
    ...(isMerchant && merchantsOwn(configs)),
  }
}

/**
 * True only if that one pay configuration is the whole list. The rules and dealwithData both ask
 * this, so the id is demanded exactly when it is sent.
 */
export const needsCompanyId = ({ payInfoIds }: { payInfoIds: Numeric[] }) =>
  isArraysEqual(payInfoIds, [settings.companyPayInfoId])

/**
 * One's own organization is loaded without its permissions and goods, so demanding them would
 * block every save.
 */
export const operationRules = ({ isOwn }: Pick<Subject, 'isOwn'> = {}) => ({
  functionAuth: [(auth: FunctionAuth | null) => !isOwn && menuIdsOf(auth).length === 0 && '请选择功能权限'],
  goodsLibraryArr: isOwn ? [] : [required('请选择商品权限')],
  tallyType: [required('请选择备货类型')],
  outStorageThreshold: [required('请设置缺货阈值')],
  thirdMerchantId: [when<string, OperationForm>(needsCompanyId, required('请输入公司ID'))],
  skuLiquor: [required('请设置酒类提醒')],
  unFriendLock: [required('请设置自动停售')],
})

function tallyConfigsOf(form: OperationForm): TallyConfigs {
  const { inventoryTallyType } = form
  // photoList is split off because the request has a boolean for each scene instead of a list.
  const { photoList, ...panel } = form[panelName(inventoryTallyType)]
  // A ticked scene that the mode doesn't know is sent as false, such as inventoryBeforePhoto in
  // mode 1.
  const needs = (scene: PhotoScene) => scenesOf(inventoryTallyType).includes(scene) && photoList.includes(scene)
  return {
    inventoryTallyType,
    ...panel,
    tallyPhoto: needs('tallyPhoto'),
    inventoryPhoto: needs('inventoryPhoto'),
    inventoryBeforePhoto: needs('inventoryBeforePhoto'),
  }
}

/** What is sent of a form that has passed its rules: of the two panels the chosen one, and nothing that doesn't apply. */
export function dealwithData(form: OperationForm, isMerchant: boolean): Operation {
  // The cast only takes null out of the types and changes no value.
  const { tallyType, outStorageThreshold, skuLiquor, unFriendLock } = form as Pick<CommonConfigs, Asked>
  return {
    menuIds: menuIdsOf(form.functionAuth),
    skuGroupIds: form.goodsLibraryArr.map((library) => library.skuGroupId),
    payInfoIds: form.payInfoIds,
    organizationConfigs: {
      tallyType,
      merchantSellComputeRule: form.merchantSellComputeRule,
      outStorageThreshold,
      skuLiquor,
      unFriendLock,
      allowSettleingOrder: form.allowSettleingOrder,
      allowAlipaySettleingOrder: form.allowAlipaySettleingOrder,
      allowWechatSettleingOrder: form.allowWechatSettleingOrder,
      ...(needsCompanyId(form) && { thirdMerchantId: form.thirdMerchantId }),
      ...(isMerchant && tallyConfigsOf(form)),
    },
  }
}

/** Both would be saved as the same. */
export function isSameOperation(first: OperationForm, second: OperationForm, isMerchant: boolean) {
  const [a, b] = [dealwithData(first, isMerchant), dealwithData(second, isMerchant)]
  // The lists may differ in order, but the configurations are compared as text, where 2 and '2'
  // differ.
  return (
    (['menuIds', 'skuGroupIds', 'payInfoIds'] as const).every((list) => isArraysEqual(a[list], b[list])) &&
    JSON.stringify(a.organizationConfigs) === JSON.stringify(b.organizationConfigs)
  )
}
