import { getDate } from '@/utils/dates'
import { maskMobile } from '@/utils/format'

/** Who looks, on which local day, for which merchant. */
export function watermarkText(mobile?: string | null, merchant?: string | null) {
  const viewer = mobile?.length === 11 ? maskMobile(mobile) : mobile
  return `${viewer || '未知用户'} | ${getDate(0)} | ${merchant || '未知商户'} `
}

/** Where the texts stand, in rpx: enough of them for the whole screen. */
export function watermarkPlaces({ width, height }: { width: number; height: number }) {
  const steps = (count: number, length: number) => Array.from({ length: count }, (_, index) => index * length)
  return steps(Math.ceil(height / 250) + 2, 500).flatMap((top) =>
    steps(Math.ceil(width / 150) + 1, 250).map((left) => ({ top, left })),
  )
}
