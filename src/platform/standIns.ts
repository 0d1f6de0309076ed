// What Android's WebView 88 and iOS 15 lack of the language that tsconfig.json allows, and of the browser features that
// we rely on. The first thing that the app loads.

function supply(owner: object, methods: object) {
  for (const [name, value] of Object.entries(methods)) {
    // `in` sees inherited methods too, so a native one is kept. What is defined here isn't
    // enumerable, so `for...in` over an array doesn't list it.
    if (!(name in owner)) Object.defineProperty(owner, name, { value, writable: true, configurable: true })
  }
}

/**
 * Borrowed, so that it works on objects without a prototype.
 */
const isOwn = Object.prototype.hasOwnProperty
supply(Object, { hasOwn: (owner: object, name: PropertyKey) => isOwn.call(owner, name) })

function at(this: ArrayLike<unknown>, index: number) {
  // On a list of 3, -1 reads index 2; -4 reads index -1, which is undefined.
  return this[index < 0 ? this.length + index : index]
}
// The typed arrays share one unnamed prototype, reached through any of them.
for (const kind of [Array, String, Object.getPrototypeOf(Uint8Array)]) supply(kind.prototype, { at })

type Test = (item: unknown, index: number, list: unknown[]) => unknown

/**
 * The array methods that change in place work on a copy here, so the caller's list stays as it
 * was.
 */
function changedCopy(list: unknown[], change: (copy: unknown[]) => unknown) {
  const copy = [...list]
  change(copy)
  return copy
}

supply(Array.prototype, {
  findLastIndex(this: unknown[], test: Test) {
    let index = this.length - 1
    // Without a match it runs down to -1, also for an empty list.
    while (index >= 0 && !test(this[index], index, this)) index--
    return index
  },
  findLast(this: unknown[], test: Test) {
    // Index -1 holds nothing, so no match gives undefined.
    return this[this.findLastIndex(test)]
  },
  toReversed(this: unknown[]) {
    return changedCopy(this, (copy) => copy.reverse())
  },
  toSorted(this: unknown[], compare?: (a: unknown, b: unknown) => number) {
    return changedCopy(this, (copy) => copy.sort(compare))
  },
  toSpliced(this: unknown[], ...how: [number, number]) {
    return changedCopy(this, (copy) => copy.splice(...how))
  },
  with(this: unknown[], index: number, item: unknown) {
    return changedCopy(this, (copy) => copy.splice(index, 1, item))
  },
})

supply(AbortSignal.prototype, {
  throwIfAborted(this: AbortSignal) {
    if (this.aborted) throw new DOMException('The work was given up', 'AbortError')
  },
})

/**
 * Needed twice: when the part around the focus becomes inert, and when focus moves into an inert
 * part later.
 */
function blurIfInert() {
  const focused = document.activeElement
  if (focused instanceof HTMLElement && focused.closest('[inert]')) focused.blur()
}

// Without the property, Vue would write inert="false", which every `[inert]` matches.
if (!Object.hasOwn(HTMLElement.prototype, 'inert')) {
  Object.defineProperty(HTMLElement.prototype, 'inert', {
    get(this: HTMLElement) {
      return this.hasAttribute('inert')
    },
    set(this: HTMLElement, isInert: unknown) {
      // `toggleAttribute` returns whether the attribute is there now, so `aria-hidden` follows it.
      if (this.toggleAttribute('inert', !!isInert)) this.setAttribute('aria-hidden', 'true')
      else this.removeAttribute('aria-hidden')
      blurIfInert()
    },
  })
  addEventListener('focusin', blurIfInert)
  // Descendants are named too, since one with `pointer-events` of its own would still take taps.
  document.head.insertAdjacentHTML('beforeend', '<style>[inert],[inert] *{pointer-events:none!important}</style>')
}
