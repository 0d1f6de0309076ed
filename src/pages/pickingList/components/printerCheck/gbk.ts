const [BLANK, LINE_FEED, QUESTION_MARK] = [0x20, 0x0a, 0x3f]

let table: Map<string, number[]> | undefined

/** The web can only decode GBK, so every pair of bytes is decoded once. */
function invertDecoder() {
  const decoder = new TextDecoder('gbk')
  const codes = new Map<string, number[]>()
  for (let lead = 0x81; lead <= 0xfe; lead++) {
    for (let trail = 0x40; trail <= 0xfe; trail++) {
      const character = decoder.decode(Uint8Array.of(lead, trail))
      if (character !== '\ufffd' && !codes.has(character)) codes.set(character, [lead, trail])
    }
  }
  return codes
}

function encodeCharacter(character: string) {
  const code = character.charCodeAt(0)
  // A name must never reach the printer as a command.
  if (code < BLANK || code === 0x7f) return [code === LINE_FEED ? code : BLANK]
  if (code < 0x80) return [code]
  table ??= invertDecoder()
  return table.get(character) ?? [QUESTION_MARK]
}

/** What GBK doesn't have, such as an emoji, becomes "?". */
export const encodeGbk = (text: string) => [...text].flatMap(encodeCharacter)
