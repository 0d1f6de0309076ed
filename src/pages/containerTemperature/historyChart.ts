import type { TemperaturePoint } from '@/api/temperatures/temperature'
import { getDate } from '@/utils/dates'
import { numberOrNone } from '@/utils/format'

const LINE = '#ff6e4e'

/** Today and the four days before. The back end takes a day as 00:00 UTC of its date. */
export const dayTabs = () =>
  [0, 1, 2, 3, 4].map((back) => {
    const date = getDate(-back)
    return {
      name: ['今日', '昨日'][back] ?? date.slice(5).replace('-', '/'),
      timestamp: Date.parse(`${date}T00:00:00Z`),
    }
  })

function besideFinger([x = 0]: number[], ...[, , , { viewSize }]: [unknown, unknown, unknown, { viewSize: number[] }]) {
  const half = (viewSize[0] ?? 0) / 2
  return x < half ? { top: 60, left: x } : { top: 60, right: x - half }
}

export const historyChart = (points: TemperaturePoint[]) => ({
  grid: { top: 24, right: 20, bottom: 8, left: 8 },
  xAxis: { type: 'category', boundaryGap: false, data: points.map(({ createTime }) => createTime ?? '') },
  // Apart from the first point, which would cover its label.
  yAxis: { type: 'value', offset: 6, axisLabel: { formatter: '{value} °C', margin: 0 } },
  series: [
    {
      type: 'line',
      smooth: true,
      color: LINE,
      data: points.map(({ temperature }) => numberOrNone(temperature) ?? '-'),
    },
  ],
  tooltip: {
    trigger: 'axis',
    formatter: '{b}: {c} °C',
    backgroundColor: '#FCA78B',
    borderColor: LINE,
    textStyle: { color: '#fff' },
    confine: true,
    position: besideFinger,
  },
  dataZoom: [{ type: 'inside', start: 80, end: 100 }],
})
