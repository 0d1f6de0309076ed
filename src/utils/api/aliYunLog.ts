/*
 * Sends log records as the query of a single request. `uploadAlisLog` masks the record, adds the
 * user name, platform and app version, and passes the address to `send` without waiting.
 * `isEndpointInArray` picks the calls whose success is worth a record too.
 */
import { platformName } from '@/platform/device'
import { send } from '@/platform/http'
import { settings } from '@/settings'
import { withQuery } from '../address'
import { getUsername } from '../storageUtil'
import { type LogInfo, maskLogInfo } from './logMask'

const PROJECT = 'qmv-applet-log'
const LOG_STORE = 'qmv-applet-log'
const LOGGED_ENDPOINTS = ['api-merchant-admin-app/strategySkuApp/changeOnLineSkuCheckApp']

/** Whether the call is logged even when it succeeds. */
export function isEndpointInArray(address: string) {
  const path = address.replace(/^https?:\/\/[^/]*\//, '')
  return LOGGED_ENDPOINTS.some((endpoint) => path.startsWith(endpoint))
}

/** Sends one record and forgets it: nothing depends on its arrival. */
export function uploadAlisLog(level: 'Fatal' | 'Error' | 'info', info: LogInfo) {
  if (!settings.logEndpoint) return
  const address = withQuery(`https://${PROJECT}.${settings.logEndpoint}/logstores/${LOG_STORE}/track`, {
    APIVersion: '0.6.0',
    info: JSON.stringify(maskLogInfo(info)),
    level,
    userIdentifier: getUsername(),
    deviceInformation: platformName,
    appVersion: settings.version,
    logSource: 'APP',
  })
  // The empty catch keeps a failed upload from surfacing as an unhandled rejection.
  send(address, { headers: { 'Access-Control-Allow-Origin': '*' } }).catch(() => {})
}
