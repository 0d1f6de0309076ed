/*
 * Compares the table's addresses with the page files on disk, leaving out the gallery.
 */
import { expect, test } from 'vitest'
import { routes } from './routes'

test('every address has its file, and every page file its address', () => {
  const files = Object.keys(import.meta.glob(['./pages/**/[a-z]*.vue', '!./pages/gallery/**']))
  // './pages/my/my.vue' becomes '/pages/my/my'.
  expect(Object.keys(routes).sort()).toEqual(files.map((file) => file.slice(1, -'.vue'.length)).sort())
})
