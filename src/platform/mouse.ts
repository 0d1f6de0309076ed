// A mouse as a finger: it pulls lists, swipes and turns wheels. Loaded only where there is no touch screen.
import '@vant/touch-emulator'

let pressedAt = { x: 0, y: 0 }
window.addEventListener('mousedown', ({ x, y }) => (pressedAt = { x, y }), true)

// A finger that has moved doesn't tap what it ends on. A click from the keyboard has no `detail`.
window.addEventListener(
  'click',
  (event) =>
    event.detail > 0 && Math.hypot(event.x - pressedAt.x, event.y - pressedAt.y) > 10 && event.stopPropagation(),
  true,
)

// The browser's own dragging of a picture would end the swipe.
window.addEventListener('dragstart', (event) => event.preventDefault())
