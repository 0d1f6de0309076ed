// The store's address goes by Alipay's regions and their codes, the bank's area by our own and their names.
import type { RegionNode } from '@/api/cabinets/cabinet'
import { pathTo } from '@/components/qmv-cascader/tree'
import type { Draft } from './draft'

type StoreCodes = Pick<Draft['basic'], 'storeProvinceCode' | 'storeCityCode' | 'storeDistrictCode'>
type BankArea = Pick<Draft['settlement'], 'bankProvince' | 'banCity' | 'bankCode'>

const HONG_KONG = '810000'
const MACAO = '820000'
/** The back end lists it under Hong Kong, where it doesn't belong. */
const STRAY_REGION = '331025'

const below = (node?: RegionNode) => node?.children ?? []
const withCode = (nodes: readonly RegionNode[], code: string) => nodes.find((node) => String(node.regionCode) === code)
const codeOf = (node?: RegionNode) => String(node?.regionCode ?? '')

/** Hong Kong and Macao are their own city, so that every address has one. */
export const storeTree = (tree: RegionNode[]) =>
  tree.map((top) => ([HONG_KONG, MACAO].includes(codeOf(top)) ? { ...top, children: [top] } : top))

export const storeCodesOf = ([province, city, district]: RegionNode[]): StoreCodes => ({
  storeProvinceCode: codeOf(province),
  storeCityCode: codeOf(city),
  storeDistrictCode: codeOf(district),
})

/** The regions that the codes name, and the city whose streets complete them. Unknown codes name nothing. */
export function storeRegion(
  tree: readonly RegionNode[],
  codes: StoreCodes,
): { path: RegionNode[]; streetsOf?: string } {
  const province = withCode(tree, codes.storeProvinceCode)
  const city = withCode(below(province), codes.storeCityCode)
  if (!province) return { path: [] }
  if (!city) return { path: below(province).length > 0 ? [] : [province] }
  const district = withCode(below(city), codes.storeDistrictCode)
  if (district) return { path: [province, city, district] }
  if (codes.storeDistrictCode === codes.storeCityCode) return { path: [province, city] }
  return below(city).length > 0 ? { path: [] } : { path: [province, city], streetsOf: codes.storeCityCode }
}

/** Streets that haven't been loaded may well exist: only an empty list excuses from choosing one. */
export const isStreetSettled = (streets: RegionNode[] | undefined, code: string) =>
  !!streets && (streets.length === 0 || !!withCode(streets, code))

export const bankTree = (tree: RegionNode[]) =>
  tree.map((top): RegionNode => {
    if (codeOf(top) === HONG_KONG)
      return { ...top, children: below(top).filter((each) => codeOf(each) !== STRAY_REGION) }
    return top.regionName?.includes('省')
      ? { ...top, children: below(top).map((city) => ({ ...city, children: [] })) }
      : top
  })

export const bankAreaOf = (path: RegionNode[]): BankArea => ({
  bankProvince: path[0]?.regionName ?? '',
  banCity: path.at(-1)?.regionName ?? '',
  bankCode: codeOf(path.at(-1)),
})

export function bankPath(tree: readonly RegionNode[], { bankProvince, banCity, bankCode }: BankArea) {
  const top = tree.find(({ regionName }) => regionName === bankProvince)
  if (!top) return []
  const isNamed = (node: RegionNode) => node.regionName === banCity
  // Two districts may share a name, so the code has the first word.
  const exact = pathTo(below(top), (node) => isNamed(node) && codeOf(node) === bankCode)
  if (exact.length > 0) return [top, ...exact]
  const paths = /[市区]/.test(bankProvince)
    ? below(top).flatMap((city) => below(city).map((district) => [city, district]))
    : below(top).map((city) => [city])
  return [top, ...(paths.find((path) => path.slice(-1).some(isNamed)) ?? [])]
}
