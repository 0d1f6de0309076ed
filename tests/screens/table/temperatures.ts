/*
 * Describes the temperature pages, each opened by an address that names machine 2000001.
 */
import type { Screens } from '../screen'

export const temperatures = {
  '/pages/containerTemperature/containerTemperature': { query: 'machineId=2000001', taps: () => ['修改'] },
  '/pages/containerTemperature/components/history': { query: 'machineId=2000001', taps: (app) => [app.tab('昨日')] },
  '/pages/attemperation/attemperation': {
    query: 'machineId=2000001&doorNum=DEFAULT_DOOR',
    // Each dialog is closed before the next is asked for.
    taps: () => ['修改温度告警', '关闭', '修改默认温度', '关闭', '冷冻'],
    sure: ['refrigerationType'],
  },
} satisfies Screens
