/*
 * Lists the ECharts parts that a line chart on a grid needs.
 */
import { LineChart } from 'echarts/charts'
import { GridComponent } from 'echarts/components'

export default [LineChart, GridComponent]
