const among = (paths: string[]) => (url: string) => paths.some((path) => url.includes(path))

export const isOAuth = among(['/oauth/'])

export const goesWithoutRole = among([
  '/oauth/token',
  '/oauth/remove/token',
  '/organizationApp/getloginOrganizationList',
  '/userApp/resetPwd',
  '/userApp/sendVerificationCode',
])

/** The final submissions of replenishment and stock-taking: not twice within half a second, even once answered. */
export const isGuarded = among([
  '/inventoryReplenishmentSkuApp/submitInventoryReplenishment',
  '/inventoryApp/uploadInventoryPictures',
  '/replenishmentSkuApp/addReplenishmentDetailSkuApp',
])

/** Their refusals may name the reason for one door in a `msg` of their own. */
export const isGoodsCall = among([
  '/onLineSkuApp/selectOnLineMachineSkuApp',
  '/replenishmentApp/selectMachineStateApp',
  '/onLineSkuApp/onLineSkuChangeApp',
  '/skuAdviceApp/getSkuAdvicePage',
])

const isQuiet = among([
  '/organizationApp/findOrganizationMerchantByName',
  '/organizationApp/getAllDownMerchants',
  '/categoryMain/listCategoryAll',
  '/merchantMachineGroup/getMerchantMachineGroupPage',
  '/reporter/getProportionConsumptionChannels',
  '/reporter/getFirstDataStatistics',
  '/reporter/getLineChartStatisticsByApp',
  '/reporter/getSkuSalePagesToApp',
  '/reporter/getMachineSalePagesToApp',
  '/reporter/getMachineSaleSkuPageToApp',
  '/reporter/getMerchantSalePageToApp',
  '/reporter/getMerchantSkuSalePageToApp',
])

export const shouldShowLoading = (call: { url: string; hideLoading?: boolean }) =>
  !call.hideLoading && !isQuiet(call.url)
