/*
 * Checks how an address is classified by its parsed host and how a login is attached to an
 * activity's address. The judging tests share one `trust` object, while the last test sends each
 * address through `decodeAddress` before `withLogin`, so both steps are checked together.
 */
import { expect, test } from 'vitest'
import { decodeAddress, judgeAddress, withLogin } from './webAddress'

const trust = {
  ownOrigin: 'http://localhost:5173',
  documentHosts: ['docs.example.com', 'localhost:5173'],
  activityHosts: ['Promo.example.com'],
}

// Hosts must match whole, port included: 443 vanishes as the default of https, but 8443 makes
// another host. What stands before an `@` is no host, and a backslash ends the host like a slash.
test.each([
  ['https://docs.example.com/help?a=1#b', 'document'],
  ['HTTPS://DOCS.example.com:443/', 'document'],
  ['http://localhost:5173/local/documents/privacy', 'document'],
  ['https://promo.example.com/spring', 'activity'],
  ['http://promo.example.com/spring', 'foreign'],
  ['http://docs.example.com/', 'foreign'],
  ['http://localhost:8080/', 'foreign'],
  ['https://promo.example.com:8443/', 'foreign'],
  ['https://sub.promo.example.com/', 'foreign'],
  ['https://promo.example.com.evil.test/', 'foreign'],
  ['https://promo.example.com@evil.test/', 'foreign'],
  ['https://evil.test\\@promo.example.com/', 'foreign'],
  ['https://evil.test/?next=https://promo.example.com/', 'foreign'],
  [' java\nscript:alert(1)', undefined],
  ['data:text/html,<script>alert(1)</script>', undefined],
  ['blob:http://localhost:5173/1', undefined],
  ['intent://docs.example.com/#Intent;end', undefined],
  ['//docs.example.com/', undefined],
  ['', undefined],
])('%j is %s', (text, kind) => {
  expect(judgeAddress(text, trust)?.kind).toBe(kind)
})

test('the address to load is the one that was judged', () => {
  expect(judgeAddress('https:docs.example.com/help', trust)?.href).toBe('https://docs.example.com/help')
})

// A `?` in front of the `#` doesn't count for the part behind it, so `?v=2#/claim` gets a second
// `?`. `100%` can't be decoded and is used as it came.
test.each([
  ['https://a.example/x?from=app', 'https://a.example/x?from=app&token=t'],
  ['https://a.example/?v=2#/claim', 'https://a.example/?v=2#/claim?token=t'],
  ['https://a.example/#/claim?id=1', 'https://a.example/#/claim?id=1&token=t'],
  ['https%3A%2F%2Fa.example%2F%23%2Fclaim', 'https://a.example/#/claim?token=t'],
  ['https://a.example/100%', 'https://a.example/100%?token=t'],
])('the activity %s opens as %s', (address, opened) => {
  expect(withLogin(decodeAddress(address), { token: 't', activityId: null })).toBe(opened)
})
