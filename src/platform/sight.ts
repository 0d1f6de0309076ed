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

/** Where an element lies within the app, and how much of the screen is free below it. */
export interface Place {
  left: number
  top: number
  width: number
  height: number
  roomBelow: number
}

/** Tells the element's place at every frame, since sheets, scrolling and the keyboard all move it; the result stops that. */
export function watchPlace(element: Element, listener: (place: Place) => void) {
  let frame = 0
  function look() {
    const app = (element.closest('#app') ?? document.body).getBoundingClientRect()
    const { left, top, bottom, width, height } = element.getBoundingClientRect()
    const screenEnd = visualViewport ? visualViewport.offsetTop + visualViewport.height : app.bottom
    listener({ left: left - app.left, top: top - app.top, width, height, roomBelow: screenEnd - bottom })
    frame = requestAnimationFrame(look)
  }
  look()
  return () => cancelAnimationFrame(frame)
}

/** Scrolls to the first field in error on the page in sight: a long form may have it far from its button. */
export const revealInvalidField = () =>
  document.querySelector('.page:not([inert]) [data-invalid]')?.scrollIntoView({ block: 'nearest' })
