// @vitest-environment happy-dom

import { expect, test } from 'vitest'
import { createApp, defineComponent, effectScope } from 'vue'
import { HandledError } from '@/utils/errors'
import { useDialogs } from './dialogs'
import { type Page, pageKey } from './pages'

const Dialog = defineComponent({ emits: { answer: (_result?: string) => true } })

function openAsker() {
  const dialogs: Page['dialogs'] = new Map()
  const app = createApp({}).provide(pageKey, { dialogs } as Page)
  const scope = effectScope()
  const showDialog = scope.run(() => app.runWithContext(useDialogs))
  if (!showDialog) throw new Error('the scope has ended')
  return { dialogs, ask: () => showDialog(Dialog, {}), close: () => scope.stop() }
}

test('each answer goes to its own question and closes its dialog', async () => {
  const { dialogs, ask } = openAsker()
  const answers = [ask(), ask()]
  const [first, second] = dialogs.values()
  second?.answer('later')
  expect([...dialogs.values()]).toEqual([first])
  first?.answer()
  expect(await Promise.all(answers)).toEqual([undefined, 'later'])
  expect(dialogs.size).toBe(0)
})

test.each([
  ['while it waits', false],
  ['before it asks', true],
])('a component that closes %s leaves no dialog behind, and nothing follows', async (_, hasClosed) => {
  const { dialogs, ask, close } = openAsker()
  if (hasClosed) close()
  const answer = ask()
  close()
  await expect(answer).rejects.toBeInstanceOf(HandledError)
  expect(dialogs.size).toBe(0)
})
