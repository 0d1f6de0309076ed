import { LineChart } from 'echarts/charts'
import { DataZoomInsideComponent, GridComponent, TooltipComponent } from 'echarts/components'

export default [LineChart, GridComponent, TooltipComponent, DataZoomInsideComponent]
