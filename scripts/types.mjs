// Writes what types the tags and the pages' files, so that they can be checked without a build.
import { rmSync } from 'node:fs'
import { resolveConfig } from 'vite'

// One that is there would stay as it is, without a control that was added since.
rmSync('src/components.d.ts', { force: true })
await resolveConfig({}, 'build')
