/*
 * Collects the echarts parts that a line chart here needs.
 */
import { LineChart } from 'echarts/charts'
import { GridComponent, LegendPlainComponent, TooltipComponent } from 'echarts/components'

export default [LineChart, GridComponent, LegendPlainComponent, TooltipComponent]
