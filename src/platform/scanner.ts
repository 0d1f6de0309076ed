import { shallowRef } from 'vue'

export type CodeKind = 'qr' | 'barcode' | 'any'

/** The scan that waits for a code; the frame draws it over the whole app. */
export const pendingScan = shallowRef<{ kind: CodeKind; end(text?: string): void }>()

/** Resolves with the text of one code, or with nothing when the user gives up. A double tap scans once. */
export function scanCode({ kind }: { kind: CodeKind }) {
  return new Promise<string | undefined>((resolve) => {
    if (pendingScan.value) return resolve(undefined)
    pendingScan.value = {
      kind,
      end(text) {
        pendingScan.value = undefined
        resolve(text)
      },
    }
  })
}
