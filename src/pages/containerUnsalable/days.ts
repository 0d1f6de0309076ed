import dayjs from 'dayjs'

/** Whole days of 24 hours since the last sale. A phone whose clock is behind gives 0. */
export function handleDays(lastSellTime: unknown) {
  const isTime = typeof lastSellTime === 'string' || typeof lastSellTime === 'number'
  if (!isTime || !lastSellTime) return '-'
  const time = dayjs(Number(lastSellTime) || lastSellTime)
  return time.isValid() ? Math.max(0, Math.floor(dayjs().diff(time) / 86_400_000)) : '-'
}
