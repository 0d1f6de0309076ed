import { type Component, onScopeDispose } from 'vue'
import { HandledError } from '@/utils/errors'
import { injectPage } from './usePage'

/** A component that emits `answer` when it has been answered or closed. */
type Dialog = Component & (new (...args: never[]) => { $props: object })
type PropsOf<D extends Dialog> = Omit<InstanceType<D>['$props'], 'onAnswer'>
type AnswerTo<D extends Dialog> = InstanceType<D>['$props'] extends { onAnswer?: (...answer: infer Answer) => unknown }
  ? Answer[0]
  : never

let lastId = 0

/**
 * For a component that asks: `const answer = await showDialog(TheDialog, { … })`. The page's frame draws the dialog until
 * it is answered. It closes with the component too, and whoever waits for the answer then ends in silence.
 * An action whose button spins doesn't await it: the button would go on spinning beneath the dialog.
 */
export function useDialogs() {
  const { dialogs } = injectPage()
  const drops = new Set<() => void>()
  let hasClosed = false
  onScopeDispose(() => {
    hasClosed = true
    for (const drop of drops) drop()
  })

  return function showDialog<D extends Dialog>(dialog: D, props: PropsOf<D>) {
    return new Promise<AnswerTo<D>>((resolve, reject) => {
      const id = ++lastId
      function close() {
        drops.delete(drop)
        dialogs.delete(id)
      }
      function drop() {
        close()
        reject(new HandledError('what asked has closed'))
      }
      // A check that ends late must not explain itself on what has come in its component's place.
      if (hasClosed) return drop()
      drops.add(drop)
      dialogs.set(id, {
        dialog,
        props,
        answer(result) {
          close()
          resolve(result as AnswerTo<D>)
        },
      })
    })
  }
}
