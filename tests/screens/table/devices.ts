/*
 * Describes the temperature and detection screens of a cabinet. Most open from a query alone, but
 * the detection details need the full detection started on the page before.
 */
import type { Screens } from '../screen'

const HEALTHY = 'code=QM2000022'
const fields = { sure: ['doorNum'], steering: ['host', 'token', 'thermostatModeCode', 'lampModeCode'] }

export const devices = {
  '/pages/containerTemperature/containerTemperature': { query: 'machineId=2000001', taps: () => ['修改'] },
  '/pages/containerTemperature/components/history': { query: 'machineId=2000001', taps: (app) => [app.tab('昨日')] },
  '/pages/attemperation/attemperation': {
    query: 'machineId=2000001&doorNum=DEFAULT_DOOR',
    // Each sheet is closed before the next tap, which would otherwise land on it.
    taps: () => ['修改温度告警', '关闭', '修改默认温度', '关闭', '冷冻'],
    sure: ['refrigerationType'],
  },
  '/pages/detection/code': {},
  '/pages/detection/machineDetection': { query: HEALTHY, ...fields },
  '/pages/detection/machineDetectionDetails': {
    from: `/pages/detection/machineDetection?${HEALTHY}`,
    way: () => ['全部检测'],
    ...fields,
  },
} satisfies Screens
