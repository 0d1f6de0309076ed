// Writes what types the tags and the pages' files, so that a fresh clone can be checked before its first build.
import { resolveConfig } from 'vite'

await resolveConfig({}, 'build')
