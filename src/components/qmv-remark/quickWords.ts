/** What doesn't fit any more is cut off. */
export const withWord = (text: string, word: string, separator: string, longest: number) =>
  (text + word + separator).slice(0, longest)

/** Takes the word's separator along, but nothing that was typed in its place. */
export function withoutWord(text: string, word: string, separator: string) {
  const start = text.indexOf(word)
  if (start < 0) return text
  const end = start + word.length
  return text.slice(0, start) + text.slice(text.startsWith(separator, end) ? end + separator.length : end)
}
