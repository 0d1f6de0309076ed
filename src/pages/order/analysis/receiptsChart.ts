/*
 * Turns a run of days into the options of a smoothed line chart with one point per day. Axis
 * labels and series are mapped from the same array, so the same index in both means the same day;
 * a day without a period keeps its place under an empty label.
 */
import type { ReceiptDay } from '@/api/orders/unpaidAnalysis'
import { toNumber } from '@/utils/format'
import { orderCount } from './figures'

const color = '#909090'

export const receiptsChart = (days: ReceiptDay[]) => ({
  color: ['#5b89d9'],
  legend: { icon: 'circle', top: 15, left: '5%' },
  tooltip: {
    trigger: 'axis',
    confine: true,
    backgroundColor: 'rgba(0, 0, 0, 0.7)',
    textStyle: { color: '#fff' },
    valueFormatter: orderCount,
  },
  grid: { top: 56, right: 20, bottom: 4, left: 4 },
  xAxis: {
    type: 'category',
    data: days.map((day) => day.accountPeriod ?? ''),
    boundaryGap: false,
    axisLabel: { color, interval: 0 },
    axisTick: { show: true, interval: 0 },
  },
  yAxis: { type: 'value', minInterval: 1, axisLine: { show: false }, axisTick: { show: false }, axisLabel: { color } },
  series: {
    name: '回款订单数量',
    type: 'line',
    smooth: true,
    showSymbol: false,
    areaStyle: {},
    data: days.map((day) => toNumber(day.receiptOrderCount)),
  },
})
