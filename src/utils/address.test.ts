/*
 * Pins how a query is joined to an address and how the pieces filled into a path are encoded, by
 * comparing whole strings.
 */
import { expect, test } from 'vitest'
import { app, leadsElsewhere, withQuery } from './address'

test.each([
  [{ name: 'a&b#c' }, '/x?name=a%26b%23c'],
  [{ id: [1, 2] }, '/x?id=1&id=2'],
  [{ text: '', none: null, list: [] }, '/x'],
  [{ count: 0, flag: false }, '/x?count=0&flag=false'],
])('the query %j gives %s', (query, address) => {
  expect(withQuery('/x', query)).toBe(address)
})

test('a query joins one that is there, before the fragment', () => {
  expect(withQuery('https://h/p?a=1#/view', { b: 2 })).toBe('https://h/p?a=1&b=2#/view')
})

test('what is filled into a path stays one piece of it', () => {
  expect(app`/door/${'../a/b?c#d'}/open`).toBe('/api-merchant-admin-app/door/..%2Fa%2Fb%3Fc%23d/open')
})

// `../x` becomes `..%2Fx`, which is no longer a step up in the path, while a bare `..` passes
// through the encoding unchanged.
test.each([
  ['..', true],
  ['.', true],
  ['', true],
  ['../x', false],
  ['1.2', false],
])('the piece "%s" leads elsewhere: %s', (piece, expected) => {
  expect(leadsElsewhere(app`/door/${piece}`)).toBe(expected)
})
