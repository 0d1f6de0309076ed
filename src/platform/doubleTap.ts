// A tap that takes its own button away lets something else slide under the finger. The second half of a double tap would
// hit that, so it is stopped. Only two taps on a way back are meant: they lead back by two pages.

const REACH = 24

let last: { tap: MouseEvent; button: Element | null } | undefined

/** Whether the last tap's button has left the page, or leaves with it. */
const isGone = (button: Element | null) => !!button && (!button.isConnected || !!button.closest('[inert]'))

const patience = () =>
  Number.parseFloat(getComputedStyle(document.documentElement).getPropertyValue('--double-tap')) * 1000

function isSecondHalf(tap: MouseEvent) {
  // A click from the keyboard has no `detail`, and no place.
  if (!tap.detail || !last || !isGone(last.button) || (tap.target as Element).closest('.back')) return false
  const distance = Math.hypot(tap.clientX - last.tap.clientX, tap.clientY - last.tap.clientY)
  return distance <= REACH && tap.timeStamp - last.tap.timeStamp < patience()
}

addEventListener(
  'click',
  (tap) => {
    if (!isSecondHalf(tap)) last = { tap, button: (tap.target as Element).closest('button') }
    else {
      tap.stopPropagation()
      tap.preventDefault()
    }
  },
  true,
)
