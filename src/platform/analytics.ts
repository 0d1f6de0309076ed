import { Capacitor, registerPlugin } from '@capacitor/core'
import { settings } from '@/settings'
import { isPhone } from './device'

type Report =
  | { call: 'init'; appKey: string; channel: string; tag: string }
  | { call: 'onPageBegin' | 'onPageEnd'; page: string }
  | { call: 'onEvent'; event: string; label: Label; params?: Label }

type Label = 0 | Record<string, string>

/** A container that bundles an analytics SDK offers it under this name; without one nothing is reported. */
const PLUGIN = 'UsageAnalytics'
const sdk = registerPlugin<{ report(report: Report): Promise<void> }>(PLUGIN)

let isStarted = false

function report(detail: Report) {
  if (!isStarted) return
  if (!isPhone) dispatchEvent(new CustomEvent('analytics', { detail }))
  else if (settings.analyticsAppKey && Capacitor.isPluginAvailable(PLUGIN)) sdk.report(detail).catch(() => {})
}

export const $SDK = {
  /** Not before the user has accepted the privacy agreement. Until then nothing is reported. */
  init() {
    if (isStarted) return
    isStarted = true
    report({ call: 'init', appKey: settings.analyticsAppKey, channel: 'AppStore', tag: 'Test' })
  },
  onPageBegin: (page: string) => report({ call: 'onPageBegin', page }),
  onPageEnd: (page: string) => report({ call: 'onPageEnd', page }),
  /** A text names what was tapped; it travels as a map to itself, as both label and parameters. A map is parameters alone. */
  onEvent(event: string, text?: string | Record<string, string>) {
    if (typeof text === 'object') return report({ call: 'onEvent', event, label: 0, params: text })
    const label = text === undefined ? undefined : { [text]: text }
    report({ call: 'onEvent', event, label: label ?? 0, params: label })
  },
}
