/*
 * Serves the region and bank lists that an onboarding application is filled in from, and shares
 * them with the check that judges the application. The tree is built once, when the module loads.
 * It leaves out what lies below some cities, so streets take a second call through streetsOf. Each
 * handler runs applicant(c) before it reads the request.
 */
import type { RegionNode } from '../../../src/api/cabinets/cabinet'
import type { AccountKind, Bank, BankQuery } from '../../../src/api/onboarding/payManage'
import { area, ok, paged, Refusal } from '../../http'
import { regionPath, regions } from '../../records/regions'
import { applicant, SERVICE } from './access'

/** 东莞, 中山, 儋州: right below them come streets and towns. */
const WITHOUT_DISTRICTS = ['441900', '442000', '460400']

const below = (node?: RegionNode) => node?.children ?? []

/** Alipay knows no cities in Hong Kong, and nothing at all below Macao. */
export const aliRegions = regions.map((top): RegionNode => {
  // The middle level is dropped: what lay two levels below becomes the direct children.
  if (top.regionCode === '810000') return { ...top, children: below(top).flatMap(below) }
  if (top.regionCode === '820000') return { ...top, children: [] }
  const cities = below(top).map((city) =>
    WITHOUT_DISTRICTS.includes(city.regionCode) ? { ...city, children: [] } : city,
  )
  return { ...top, children: cities }
})

/**
 * A city such as 441900 is a leaf in aliRegions, so its streets are found here through its path.
 * Any other code, or none, gives an empty list.
 */
export const streetsOf = (cityCode = '') =>
  WITHOUT_DISTRICTS.includes(cityCode) ? below(regionPath(cityCode).at(-1)) : []

/**
 * An entry without needBankBranch is treated by objectionTo like YES, since it tests for anything
 * but NO.
 */
const banks: (Bank & { only?: AccountKind })[] = [
  { bankAliasCode: '1000009547', bankAlias: '工商银行', needBankBranch: 'NO' },
  { bankAliasCode: '1000009548', bankAlias: '农业银行', needBankBranch: 'NO' },
  { bankAliasCode: '1000009549', bankAlias: '中国银行', needBankBranch: 'NO' },
  { bankAliasCode: '1000009550', bankAlias: '建设银行', needBankBranch: 'NO' },
  { bankAliasCode: '1000009561', bankAlias: '招商银行', needBankBranch: 'NO' },
  { bankAliasCode: '1000009571', bankAlias: '邮政储蓄银行', needBankBranch: 'NO', only: 'PERSON' },
  { bankAliasCode: '1000009601', bankAlias: '国家开发银行', needBankBranch: 'YES', only: 'CORPORATE' },
  { bankAliasCode: '1000009612', bankAlias: '杭州银行', needBankBranch: 'YES' },
  { bankAliasCode: '1000009633', bankAlias: '东莞农村商业银行' },
]

/**
 * The default makes a bank without a restriction match either kind, so each kind gets eight of the
 * nine. Destructuring also keeps the restriction out of the answer.
 */
export const banksFor = (kind: AccountKind): Bank[] =>
  banks.flatMap(({ only = kind, ...bank }) => (only === kind ? bank : []))

export const calls = area()
  .get(`${SERVICE}/getAliRegionTree`, (c) => {
    applicant(c)
    return ok<RegionNode[]>(c, aliRegions)
  })

  .get(`${SERVICE}/getNextLevelRegions`, (c) => {
    applicant(c)
    if (c.req.query('regionSourceType') !== '2') throw new Refusal(400, '不支持的地区来源')
    return ok<RegionNode[]>(c, streetsOf(c.req.query('regionCode')))
  })

  .post(`${SERVICE}/getBankInfo`, async (c) => {
    applicant(c)
    const query = await c.req.json<BankQuery>()
    if (!['PERSON', 'CORPORATE'].includes(query.bankInfoWxType)) throw new Refusal(400, '账户类型不能为空')
    // Without a name the search is for an empty string, which matches every alias.
    const found = banksFor(query.bankInfoWxType).filter((bank) => bank.bankAlias?.includes(query.bankAlias ?? ''))
    return ok<{ records: Bank[] }>(c, paged(found, query))
  })
