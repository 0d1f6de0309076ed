/*
 * Opens the detection pages for one cabinet code. The details are reached by running the full
 * detection on the page before them.
 */
import type { Screens } from '../screen'

const HEALTHY = 'code=QM2000022'
const fields = { sure: ['doorNum'], steering: ['host', 'token', 'thermostatModeCode', 'lampModeCode'] }

export const detection = {
  '/pages/detection/code': {},
  '/pages/detection/machineDetection': { query: HEALTHY, ...fields },
  '/pages/detection/machineDetectionDetails': {
    from: `/pages/detection/machineDetection?${HEALTHY}`,
    way: () => ['全部检测'],
    ...fields,
  },
} satisfies Screens
