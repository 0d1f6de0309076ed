import { useCascaderAreaData as areaTree } from '@vant/area-data'

interface Region {
  value: string
  text: string
  children?: Region[]
}

const MUNICIPALITIES = ['110000', '120000', '310000', '500000']

/** The package gathers the places that lie directly under a province beneath a heading that is no city. */
const citiesOf = ({ children = [] }: Region) =>
  children
    .flatMap((city) => (city.value.endsWith('9000') ? (city.children ?? []) : city))
    .map(({ value, text }) => ({ value, text }))

/** The mainland's provinces with their cities. A municipality is chosen as it is. */
export const ProvinceCityList: Region[] = areaTree()
  .filter(({ value }) => value < '700000')
  .map((province) => ({ ...province, children: MUNICIPALITIES.includes(province.value) ? [] : citiesOf(province) }))
