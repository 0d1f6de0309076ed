import { useCascaderAreaData as areaTree } from '@vant/area-data'
import type { RegionNode } from '../../src/api/cabinets/cabinet'
import { pathTo } from '../../src/components/qmv-cascader/tree'

type Area = ReturnType<typeof areaTree>[number]

const regionOf = ({ value, text, children = [] }: Area): RegionNode => ({
  regionCode: value,
  regionName: text,
  children: children.map(regionOf),
})

/** Provinces, cities and districts; the same for every world. */
export const regions = areaTree().map(regionOf)

/** From the province down to the region of that code; empty if there is none. */
export const regionPath = (code: number | string | undefined) =>
  pathTo(regions, ({ regionCode }) => regionCode === String(code))
