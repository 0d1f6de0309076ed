import type { Plugin } from 'vite'

/** The oldest web views that the app runs in. */
const TARGET = ['chrome88', 'safari15', 'ios15']

/** What they lack, the compiler can't rewrite and the type check can't see; each with what to write instead. */
const TOO_NEW: [RegExp, string][] = [
  [/\bstructuredClone\(/, '`deepCopy` of utils/lists'],
  [/\brandomUUID\(/, '`crypto.getRandomValues`'],
  [/\bAbortSignal\.(timeout|any|abort)\(/, 'an AbortController'],
  [/\bURL\.(canParse|parse)\(/, '`new URL` in a try'],
  [/\b(requestIdleCallback|requestSubmit|checkVisibility|roundRect|showPicker|startViewTransition)\(/, 'an older call'],
  [/\(\?<[=!]/, 'a group in place of the lookbehind'],
  [/:has\(/, 'a class'],
  [/\bcolor-mix\(/, 'a colour of theme.css'],
  [/\d[dsl]v[hw]\b/, '% or vh'],
  [/@(container|layer)\b/, 'plain rules'],
  [/^\s*(translate|scale|rotate): .*;$/m, '`transform`'],
]

/** Compiles for the oldest phones, and refuses source that would fail on them. */
export const floor = (): Plugin => ({
  name: 'floor',
  enforce: 'pre',
  config: () => ({ build: { target: TARGET } }),
  transform: {
    filter: { id: { include: /\/src\/.*\.(ts|vue|css)$/, exclude: [/node_modules/, /\.test\.ts$/] } },
    handler(code) {
      for (const [pattern, instead] of TOO_NEW) {
        const found = pattern.exec(code)
        if (found) this.error(`Older phones lack "${found[0].trim()}": use ${instead}.`, found.index)
      }
    },
  },
})
