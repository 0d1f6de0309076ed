import { showToast } from 'vant'
import 'vant/es/toast/style'
import { ref, shallowReactive } from 'vue'
import { writeClipboard } from '@/platform/clipboard'
import { HandledError, RequestError } from './errors'
import type { ApiResponse } from './records'

export const toast = (message: string) => void showToast({ message, wordBreak: 'break-word' })
export const toastSuccess = (message: string) => void showToast({ message, type: 'success' })

export const copy = (text: string) =>
  writeClipboard(text).then(
    () => toastSuccess('复制成功'),
    () => toast('复制失败'),
  )

/** The reasons for which the screen takes no taps right now; the newest is shown. */
export const overlays = shallowReactive<{ title: string }[]>([])

/** Blocks the screen until the work has settled, however it ends and whatever else is running. */
export async function withOverlay<T>(work: () => Promise<T>, title = '加载中...'): Promise<T> {
  const overlay = { title }
  overlays.push(overlay)
  try {
    return await work()
  } finally {
    overlays.splice(overlays.indexOf(overlay), 1)
  }
}

/** The data of a reply that must have succeeded; any other reply is told and ends the action. */
export function dataOf<T>(reply: ApiResponse<T>): T {
  if (reply.code === 200) return reply.data
  const text = reply.message || '操作失败'
  // A change of rights has its own prompt.
  if (reply.code !== 406) toast(text)
  throw new RequestError(text, reply.code)
}

/** For a button: `busy` is true while the action runs, and taps meanwhile do nothing. */
export function useBusy<Args extends unknown[]>(action: (...args: Args) => Promise<unknown>) {
  const busy = ref(false)
  async function run(...args: Args) {
    if (busy.value) return
    busy.value = true
    try {
      await action(...args)
    } finally {
      busy.value = false
    }
  }
  return [run, busy] as const
}

export interface PromptOptions {
  title?: string
  /** Marks a risky action, above the content. */
  warning?: string
  content: string
  /** Small print below the content. */
  tip?: string
  confirmVal?: string
  delCancel?: boolean
  /** It is about the session, not about what the screen shows, and so stays when that changes. */
  appWide?: boolean
}

export interface Prompt extends PromptOptions {
  confirm(): Promise<void>
  cancel(): void
}

/** The prompts that wait for an answer; the newest is shown, so "log in again" never waits behind a failed write. */
export const prompts = shallowReactive<Prompt[]>([])

function ask<T>(options: PromptOptions, onConfirm: () => Promise<T>) {
  return new Promise<T>((resolve, reject) => {
    const close = () => prompts.includes(prompt) && prompts.splice(prompts.indexOf(prompt), 1)
    let confirmed: Promise<void> | undefined
    const prompt: Prompt = {
      ...options,
      async confirm() {
        confirmed = onConfirm().then(resolve)
        await confirmed
        close()
      },
      cancel() {
        // A write under way can't be taken back: if it succeeds, its caller must hear of it.
        void Promise.allSettled([confirmed]).then(() => reject(new HandledError('cancelled')))
        close()
      },
    }
    // A double tap asks once.
    if (prompts.some(({ title, content }) => title === options.title && content === options.content)) prompt.cancel()
    else prompts.push(prompt)
  })
}

/** For when the screen changes beneath them: a yes would be given to something else than the user sees. */
export function dropQuestions() {
  for (const prompt of prompts.filter(({ appWide }) => !appWide)) prompt.cancel()
}

/** Resolves when the user confirms. Cancelling rejects, which ends the caller's action in silence. */
export const $showModal = (options: PromptOptions) => ask(options, async () => {})

/**
 * Asks, writes, and says `success`. The question stays open and busy while the write runs,
 * and after a failure, so that it can be tried again. Resolves only once the write has succeeded.
 */
export function confirmWrite<T>(options: PromptOptions & { success?: string }, write: () => Promise<ApiResponse<T>>) {
  return ask(options, async () => {
    const data = dataOf(await write())
    toastSuccess(options.success ?? '操作成功！')
    return data
  })
}
