/*
 * Lists the echarts parts for bar charts with axes, legend, tooltip and inside zoom.
 */
import { BarChart } from 'echarts/charts'
import { DataZoomInsideComponent, GridComponent, LegendPlainComponent, TooltipComponent } from 'echarts/components'

export default [BarChart, GridComponent, LegendPlainComponent, TooltipComponent, DataZoomInsideComponent]
