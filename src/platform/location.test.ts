/*
 * Runs `locate` as on a phone, with one mock object as both the geolocation plugin and the
 * geocoder, while the shift of coordinates is really computed. The defaults set before each test
 * lead to a position; a test then overrides the steps it is about.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { locate } from './location'

const phone = vi.hoisted(() => ({
  checkPermissions: vi.fn(),
  requestPermissions: vi.fn(),
  getCurrentPosition: vi.fn(),
  reverseGeocode: vi.fn(),
}))
vi.mock('./device', () => ({ isPhone: true }))
vi.mock('@capacitor/geolocation', () => ({ Geolocation: phone }))
vi.mock('./container', () => ({ apart: () => phone }))

beforeEach(() => {
  vi.stubGlobal('navigator', { onLine: true })
  // As where Android's user allows an approximate place alone.
  phone.checkPermissions.mockResolvedValue({ location: 'denied', coarseLocation: 'granted' })
  // With the approximate place granted, asking again would reject here and fail the test.
  phone.requestPermissions.mockRejectedValue(new Error('It has been asked already'))
  phone.getCurrentPosition.mockResolvedValue({ coords: { longitude: 121.4737, latitude: 31.2304 } })
})

test('a position is shifted onto Chinese maps, and its address names a city once', async () => {
  // The set of parts drops the second 上海市, and with no area of interest the street becomes the
  // place name.
  const found = { administrativeArea: '上海市', locality: '上海市', subLocality: '黄浦区', thoroughfare: '人民大道' }
  phone.reverseGeocode.mockResolvedValue({ addresses: [{ ...found, areasOfInterest: [] }] })
  expect(await locate(false)).toEqual({
    longitude: expect.closeTo(121.4782, 3),
    latitude: expect.closeTo(31.2285, 3),
    address: '上海市黄浦区人民大道',
    placeName: '人民大道',
  })
})

test.each([
  ['is missing', () => Promise.reject(new Error('Geocoder is not present'))],
  ['never answers', () => new Promise(() => {})],
])('a phone whose geocoder %s still gives its position', async (_, reverseGeocode) => {
  vi.useFakeTimers()
  phone.reverseGeocode.mockImplementation(reverseGeocode)
  const fix = locate(true)
  // The plugins load by dynamic import, which the fake clock doesn't drive; the 5000 ms for the
  // address start only after that.
  await vi.dynamicImportSettled()
  await vi.advanceTimersByTimeAsync(5000)
  expect(await fix).toMatchObject({ longitude: expect.any(Number), address: '' })
  vi.useRealTimers()
})

test('a refused permission is not mistaken for a weak signal', async () => {
  phone.checkPermissions.mockResolvedValue({ location: 'prompt', coarseLocation: 'prompt' })
  phone.requestPermissions.mockResolvedValue({ location: 'denied', coarseLocation: 'denied' })
  await expect(locate(false)).rejects.toMatchObject({ fault: 'refused' })
})

// The digits after GLOC- become the number, so 0007 gives 7, which has a fault of its own. 10 has
// none, so being online decides between `failed` and `noNetwork`; without a code the number stays
// undefined.
test.each([
  ['OS-PLUG-GLOC-0007', true, { fault: 'switchedOff', code: 7 }],
  ['OS-PLUG-GLOC-0010', true, { fault: 'failed', code: 10 }],
  ['OS-PLUG-GLOC-0010', false, { fault: 'noNetwork', code: 10 }],
  [undefined, true, { fault: 'failed', code: undefined }],
])('the error %s, online: %s', async (code, onLine, expected) => {
  vi.stubGlobal('navigator', { onLine })
  phone.getCurrentPosition.mockRejectedValue({ code })
  await expect(locate(false)).rejects.toMatchObject(expected)
})
