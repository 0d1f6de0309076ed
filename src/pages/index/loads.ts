// Each load of the home tab resolves with whether its call succeeded, so that a pull-down can tell.
import type { ApiResponse } from '@/utils/records'

/** Unlike with `useLoaded`, a reply without data leaves things as they were, and a silent refusal stays silent. */
export async function take<T>(call: Promise<ApiResponse<T | null>>, keep: (data: T) => unknown) {
  const { code, data } = await call
  if (data !== null && data !== undefined) keep(data)
  return code === 200
}

export const allSucceed = async (loads: (boolean | Promise<boolean>)[]) => (await Promise.all(loads)).every(Boolean)
