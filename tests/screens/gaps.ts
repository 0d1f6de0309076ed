// The real back end leaves out what the local one sends, and sends numbers as text.

/** What a value of a reply becomes. The reply's `data` has depth 0, its fields depth 1. */
export type Change = (value: unknown, depth: number) => unknown

const isNested = (value: unknown): value is object => typeof value === 'object' && value !== null

export function changed(value: unknown, change: Change, sure: string[], depth = 0): unknown {
  const isSure = (name: string) => /^id$|Id$|^dict(Label|ValueStr)$/.test(name) || sure.includes(name)
  const within = (inner: unknown): unknown => {
    if (Array.isArray(inner)) return inner.map(within)
    if (!isNested(inner)) return inner
    return Object.fromEntries(
      Object.entries(inner).map(([name, field]) => [
        name,
        isSure(name) ? field : changed(field, change, sure, depth + 1),
      ]),
    )
  }
  return within(change(value, depth))
}

/** The depth of the deepest list or record. */
export function depthOf(data: unknown) {
  let deepest = 0
  const measure: Change = (value, depth) => {
    if (isNested(value)) deepest = Math.max(deepest, depth)
    return value
  }
  changed(data, measure, [])
  return deepest
}

export const numbersAsText: Change = (value) => (typeof value === 'number' ? String(value) : value)

/** Replies lose their values, then their lists and records level by level. */
export function gapsDownTo(deepest: number) {
  const gaps: Record<string, Change> = {
    // The flags stay at first, since they decide what is shown at all.
    'values null': (value) => (isNested(value) || typeof value === 'boolean' ? value : null),
    'values missing': (value) => (isNested(value) ? value : undefined),
  }
  for (let level = deepest; level >= 0; level--)
    gaps[`lists and records null at depth ${level}`] = (value, depth) =>
      depth === level && isNested(value) ? null : value
  return Object.entries(gaps)
}
