/*
 * Plays two overlapping checks of one field by hand, then a trusted code that is typed over.
 */
import { expect, test } from 'vitest'
import { effectScope, ref } from 'vue'
import { useExistence } from './existence'

test('an answer counts only for the code that is still in the field', async () => {
  const code = ref('old')
  const replies = new Map<string, (exists: boolean) => void>()
  const ask = (asked: string) => new Promise((resolve) => replies.set(asked, resolve))
  // The watcher needs a scope outside a component; stopping it also clears the pending timer.
  const scope = effectScope()
  const field = scope.run(() => useExistence(() => code.value, ask, 500))

  const late = field?.check()
  code.value = 'new'
  const current = field?.check()
  // The newer question is answered first, so the late `true` for 'old' must not replace it.
  replies.get('new')?.(false)
  replies.get('old')?.(true)
  await Promise.all([late, current])
  expect(field?.exists.value).toBe(false)

  field?.trust('new')
  code.value = 'newer'
  expect(field?.exists.value).toBeUndefined()
  scope.stop()
})
