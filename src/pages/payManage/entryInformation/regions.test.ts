/*
 * Checks that stored region codes and names lead back to the right path in the region tree, for
 * the store and for the bank. Both start from one small tree, which `storeTree` and `bankTree`
 * each reshape before the lookup.
 */
import { expect, test } from 'vitest'
import type { RegionNode } from '@/api/cabinets/cabinet'
import { bankAreaOf, bankPath, bankTree, isStreetSettled, storeRegion, storeTree } from './regions'

const node = (regionCode: string, regionName: string, ...children: RegionNode[]) => ({
  regionCode,
  regionName,
  children,
})

/**
 * Holds the awkward cases: a city without districts (4419), two districts of the same name under
 * 50, a stray region under 810000 and a top region without children (820000).
 */
const TREE = [
  node('44', '广东省', node('4401', '广州市', node('440106', '天河区')), node('4419', '东莞市')),
  node('50', '重庆市', node('5001', '市辖区', node('500101', '新区')), node('5002', '县', node('500201', '新区'))),
  node('810000', '香港特别行政区', node('810101', '中西区'), node('331025', '别处')),
  node('820000', '澳门特别行政区'),
]
const codes = (path: RegionNode[]) => path.map(({ regionCode }) => regionCode).join()

test.each([
  ['44', '4401', '440106', '44,4401,440106', undefined],
  ['44', '4419', '441901', '44,4419', '4419'],
  ['44', '4419', '4419', '44,4419', undefined],
  ['44', '4401', '449999', '', undefined],
  ['810000', '810000', '810101', '810000,810000,810101', undefined],
  ['820000', '820000', '', '820000,820000', '820000'],
  ['', '', '', '', undefined],
])(
  'a store in %s/%s/%s shows %j and the streets of %s',
  (storeProvinceCode, storeCityCode, storeDistrictCode, path, city) => {
    // For 4419 the code 441901 is no district in the tree, so the path ends at the city and its
    // streets must be loaded. 449999 empties the path instead, because 4401 does have districts to
    // choose from.
    const region = storeRegion(storeTree(TREE), { storeProvinceCode, storeCityCode, storeDistrictCode })
    expect([codes(region.path), region.streetsOf]).toEqual([path, city])
  },
)

test.each([
  [undefined, '1', false],
  [[], '', true],
  [[node('1', '镇')], '', false],
  [[node('1', '镇')], '1', true],
])('with the streets %j the code %j is settled: %s', (streets, code, isSettled) => {
  expect(isStreetSettled(streets, code)).toBe(isSettled)
})

test.each([
  ['广东省', '广州市', '', '44,4401'],
  ['广东省', '天河区', '440106', '44'],
  ['重庆市', '新区', '', '50,5001,500101'],
  ['重庆市', '新区', '500201', '50,5002,500201'],
  ['香港特别行政区', '中西区', '810101', '810000,810101'],
  ['香港特别行政区', '别处', '331025', '810000'],
  ['火星', '广州市', '4401', ''],
])('a bank in %s %s (%j) shows %j', (bankProvince, banCity, bankCode, path) => {
  // 天河区 shows only 44 because `bankTree` cuts a province down to its cities. Without a code the
  // first 新区 wins, and 500201 picks the second.
  expect(codes(bankPath(bankTree(TREE), { bankProvince, banCity, bankCode }))).toBe(path)
})

test.each([
  [['重庆市', '县', '新区'], { bankProvince: '重庆市', banCity: '新区', bankCode: '2' }],
  [['澳门'], { bankProvince: '澳门', banCity: '澳门', bankCode: '0' }],
])("a bank's area %j is stored by its ends", (names, area) => {
  // The middle name 县 is not stored, and a path of one region supplies both the province and the
  // city.
  expect(bankAreaOf(names.map((name, index) => node(String(index), name)))).toEqual(area)
})
