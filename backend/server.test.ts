/*
 * Compares the calls of all areas by method and path, with parameter names blanked, so "/a/:id"
 * and "/a/:key" collide.
 */
import { expect, test } from 'vitest'
import { areas } from './server'

test('no call is answered in two places, where the first would silently win', () => {
  const calls = areas.flatMap(({ routes }) =>
    routes.map(({ method, path }) => `${method} ${path.replace(/:\w+/g, ':')}`),
  )
  expect(calls.length).toBeGreaterThan(0)
  expect(calls.filter((call, index) => calls.indexOf(call) < index)).toEqual([])
})
