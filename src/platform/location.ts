import type { NativeGeocoderPlugin } from '@capgo/nativegeocoder'
import { apart } from './container'
import { isPhone } from './device'

/** A position in GCJ-02, which Chinese maps use. */
interface Fix {
  longitude: number
  latitude: number
  /** Empty where the phone can't name the position. */
  address: string
  /** The building or the street. */
  placeName: string
}

export type LocationFault = 'refused' | 'switchedOff' | 'restricted' | 'noRadio' | 'noNetwork' | 'failed'

export class NoLocation extends Error {
  constructor(
    readonly fault: LocationFault,
    /** The phone's own number for it. */
    readonly code?: number,
    message?: string,
  ) {
    super(message)
  }
}

const FAULTS: Record<number, LocationFault> = {
  3: 'refused',
  7: 'switchedOff',
  8: 'restricted',
  9: 'switchedOff',
  17: 'noRadio',
}

/** Without Google's services the phone waits for satellites. */
const PATIENCE = { rough: 10_000, exact: 30_000, address: 5000 }

const NativeGeocoder = apart<NativeGeocoderPlugin>('NativeGeocoder')

function asNoLocation(error: unknown) {
  if (error instanceof NoLocation) return error
  const { code, message } = error as { code?: unknown; message?: string }
  const number = Number(/GLOC-(\d+)/.exec(String(code))?.[1]) || undefined
  return new NoLocation(FAULTS[number ?? 0] ?? (navigator.onLine ? 'failed' : 'noNetwork'), number, message)
}

async function nameOf(position: { longitude: number; latitude: number }) {
  try {
    const answer = await Promise.race([
      NativeGeocoder.reverseGeocode({ ...position, defaultLocale: 'zh-CN', maxResults: 1 }),
      new Promise<undefined>((resolve) => setTimeout(resolve, PATIENCE.address)),
    ])
    const found = answer?.addresses[0]
    const place = found?.areasOfInterest?.[0]
    // 上海市 is both province and city, and a place without a name goes by its street.
    const parts = new Set([found?.administrativeArea, found?.locality, found?.subLocality, found?.thoroughfare, place])
    return { address: [...parts].join(''), placeName: place || found?.thoroughfare || '' }
  } catch {
    // Not every maker supplies a geocoder.
    return { address: '', placeName: '' }
  }
}

async function locatePhone(enableHighAccuracy: boolean): Promise<Fix> {
  const [{ Geolocation }, { default: gcoord }] = await Promise.all([import('@capacitor/geolocation'), import('gcoord')])
  // Whoever has allowed an approximate place alone would be asked at each request for the exact one.
  let { coarseLocation } = await Geolocation.checkPermissions()
  if (coarseLocation !== 'granted')
    ({ coarseLocation } = await Geolocation.requestPermissions({ permissions: ['location'] }))
  if (coarseLocation !== 'granted') throw new NoLocation('refused')
  const timeout = enableHighAccuracy ? PATIENCE.exact : PATIENCE.rough
  const { coords } = await Geolocation.getCurrentPosition({ enableHighAccuracy, timeout, enableLocationFallback: true })
  const measured = { longitude: coords.longitude, latitude: coords.latitude }
  const [longitude, latitude] = gcoord.transform([measured.longitude, measured.latitude], gcoord.WGS84, gcoord.GCJ02)
  return { longitude, latitude, ...(await nameOf(measured)) }
}

/** A browser is always at the same place, unless a listener of "locate" sets the event's `fault`. */
function locateBrowser(): Fix {
  const detail: { fault?: LocationFault } = {}
  dispatchEvent(new CustomEvent('locate', { detail }))
  if (detail.fault) throw new NoLocation(detail.fault)
  return {
    longitude: 120.13026,
    latitude: 30.27415,
    address: '浙江省杭州市西湖区文三路创业大厦',
    placeName: '创业大厦',
  }
}

/** Asks for the permission where it has to. Rejects with a `NoLocation`. */
export async function locate(highAccuracy: boolean): Promise<Fix> {
  try {
    return isPhone ? await locatePhone(highAccuracy) : locateBrowser()
  } catch (error) {
    throw asNoLocation(error)
  }
}
