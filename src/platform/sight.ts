/** Tells whenever the element comes into or leaves sight; the result stops that. */
export function watchSight(element: Element, listener: (inSight: boolean) => void) {
  const observer = new IntersectionObserver((entries) => listener(entries.at(-1)?.isIntersecting ?? false))
  observer.observe(element)
  return () => observer.disconnect()
}

/** Tells the element's height, now and whenever its size changes; the result stops that. */
export function watchHeight(element: HTMLElement, listener: (height: number) => void) {
  const observer = new ResizeObserver(() => listener(element.offsetHeight))
  observer.observe(element)
  return () => observer.disconnect()
}
