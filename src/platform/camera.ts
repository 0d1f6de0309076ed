import type { BarcodeFormat } from 'barcode-detector/ponyfill'
import wasmUrl from 'zxing-wasm/reader/zxing_reader.wasm?url'
import { explainPermission } from './permissions'
import type { CodeKind } from './scanner'

const FORMATS: Record<CodeKind, BarcodeFormat[]> = {
  qr: ['qr_code'],
  barcode: ['ean_13', 'ean_8', 'upc_a', 'upc_e', 'code_128', 'code_39', 'code_93', 'itf', 'codabar'],
  any: ['any'],
}
const LOOK_INTERVAL = 120
/** A shaking hand loses a code for less long. */
const OUT_OF_SIGHT = 1500

export type CameraFault = 'refused' | 'missing' | 'failed'

export function faultOf(error: unknown): CameraFault {
  const name = error instanceof DOMException ? error.name : ''
  if (name === 'NotAllowedError') return 'refused'
  // A browser hides its cameras from plain-http addresses.
  return name === 'NotFoundError' || !navigator.mediaDevices ? 'missing' : 'failed'
}

// Left to itself, the decoder would fetch its binary from a public server.
const overrides = { locateFile: () => wasmUrl }

async function loadDetector(kind: CodeKind) {
  const { BarcodeDetector, prepareZXingModule, purgeZXingModule } = await import('barcode-detector/ponyfill')
  try {
    await prepareZXingModule({ overrides, fireImmediately: true })
  } catch (error) {
    // It would remember the failure, and no further try could succeed.
    purgeZXingModule()
    throw error
  }
  return new BarcodeDetector({ formats: FORMATS[kind] })
}

export interface Camera {
  /** Looks until it sees a code. The `known` one is passed over for as long as it stays in sight. */
  read(known?: string): Promise<{ text: string; format: string }>
  /** Missing where the camera has no lamp. */
  setTorch?: (on: boolean) => Promise<void>
}

/** Shows the rear camera in `video` until `signal` aborts; whatever is under way then rejects. */
export async function openCamera(video: HTMLVideoElement, kind: CodeKind, reason: string, signal: AbortSignal) {
  const stream = await explainPermission(reason, () =>
    navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment', width: 1280, height: 720 } }),
  )
  const [track] = stream.getVideoTracks()
  if (signal.aborted) track?.stop()
  signal.throwIfAborted()
  signal.addEventListener('abort', () => track?.stop())

  video.srcObject = stream
  const [detector] = await Promise.all([loadDetector(kind), video.play()])

  const camera: Camera = {
    async read(known) {
      let lastSeen = performance.now()
      for (;;) {
        const [code] = await detector.detect(video)
        signal.throwIfAborted()
        if (code && code.rawValue === known && performance.now() - lastSeen < OUT_OF_SIGHT) lastSeen = performance.now()
        else if (code) return { text: code.rawValue, format: code.format }
        await new Promise((resolve) => setTimeout(resolve, LOOK_INTERVAL))
      }
    },
  }
  if (track && Reflect.get(track.getCapabilities?.() ?? {}, 'torch')) {
    camera.setTorch = (torch) => track.applyConstraints({ advanced: [{ torch } as MediaTrackConstraintSet] })
  }
  return camera
}
