// The files of the rules share their processes. Each is to begin as if it were the first.
import { vi } from 'vitest'

vi.resetModules()
vi.useRealTimers()
vi.unstubAllEnvs()
vi.unstubAllGlobals()
globalThis.localStorage?.clear()
