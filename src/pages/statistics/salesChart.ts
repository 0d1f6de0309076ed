/*
 * Turns sales points into the options of a bar chart, in the form that ECharts takes. Labels and
 * series are mapped from the same points in the same order, so the bars at one index belong to the
 * label at that index.
 */
import type { SalesPoint } from '@/api/statistics/statistics'
import { toNumber } from '@/utils/format'

// The three kinds of bars keep their colours under both themes.
const bars = [
  { name: '销售金额', field: 'saleAmount', top: 'rgb(248, 176, 151)', bottom: 'rgb(237, 119, 88)' },
  { name: '订单数量', field: 'saleOrderNum', top: 'rgb(135, 145, 241)', bottom: 'rgb(77, 119, 255)' },
  { name: '客单价', field: 'perOrderAmount', top: 'rgb(204, 226, 236)', bottom: 'rgb(171, 204, 210)' },
] as const

/**
 * The gradient's offset is the colour's index, so exactly two colours fit: they land on 0 and 1,
 * the ends of the range.
 */
const downwards = (...colors: string[]) => ({
  type: 'linear',
  x: 0,
  y: 0,
  x2: 0,
  y2: 1,
  colorStops: colors.map((color, offset) => ({ offset, color })),
})

/**
 * `dataZoom` starts at 20 percent, so the chart opens on roughly the last 8 of 10 points.
 */
export const salesChart = (points: SalesPoint[]) => ({
  color: ['#ff6e4e', '#7889ef', '#ACCCD3'],
  tooltip: { trigger: 'axis', axisPointer: { type: 'shadow' }, confine: true },
  legend: { top: 0, left: 80, itemWidth: 14, itemHeight: 10 },
  grid: { top: 44, right: 20, bottom: 4, left: 4 },
  xAxis: { type: 'category', data: points.map((point) => point.dateTime ?? '') },
  yAxis: { type: 'value' },
  dataZoom: { type: 'inside', start: 20, end: 100, preventDefaultMouseMove: false },
  series: bars.map(({ name, field, top, bottom }) => ({
    name,
    type: 'bar',
    barMaxWidth: 32,
    itemStyle: { color: downwards(top, bottom) },
    data: points.map((point) => toNumber(point[field])),
  })),
})
