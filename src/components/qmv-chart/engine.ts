/*
 * Sets up an SVG chart in one colour; renderer and parts must be registered before `init` can use
 * them.
 */
import { type EChartsType, init, use } from 'echarts/core'
import { SVGRenderer } from 'echarts/renderers'

export type Chart = EChartsType
export type ChartParts = Extract<Parameters<typeof use>[0], unknown[]>

export function createChart(element: HTMLElement, parts: ChartParts, color: string): Chart {
  use([SVGRenderer, ...parts])
  return init(element, { color: [color] }, { renderer: 'svg' })
}
