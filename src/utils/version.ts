/** 1, 0 or -1. Missing and empty pieces count as 0; a piece that is no number decides nothing. */
export function compareVersions(a?: string | null, b?: string | null) {
  const piecesOf = (version?: string | null) => (version ?? '').split('.').map(Number)
  const [left, right] = [piecesOf(a), piecesOf(b)]
  for (let index = 0; index < Math.max(left.length, right.length); index++) {
    const difference = (left[index] ?? 0) - (right[index] ?? 0)
    if (difference) return Math.sign(difference)
  }
  return 0
}
