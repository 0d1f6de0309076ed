import { closeToast, showToast } from 'vant'
import 'vant/es/toast/style'
import { nextTick, ref, shallowReactive } from 'vue'
import { writeClipboard } from '@/platform/clipboard'
import { HandledError, Refusal, RequestError, UnknownOutcome } from './errors'
import type { ApiResponse } from './records'

let lastDuration = 2000

/** Vant gives a toast its full time only if something in it differs from the one that is still in sight. */
const nextDuration = () => (lastDuration = lastDuration === 2000 ? 2001 : 2000)

/** Above the middle of the screen, where "重试" stands after a failure. */
export const toast = (message: string) =>
  void showToast({ message, wordBreak: 'break-word', position: 'top', duration: nextDuration() })
export const toastSuccess = (message: string) => void showToast({ message, type: 'success', duration: nextDuration() })
export const hideToast = () => closeToast()

export const copy = (text: string) =>
  writeClipboard(text).then(
    () => toastSuccess('复制成功'),
    () => toast('复制失败'),
  )

/** The reasons for which the screen takes no taps right now; the newest is shown. Whoever goes back may give up a read. */
export const overlays = shallowReactive<{ title: string; isRead: boolean }[]>([])

/** Raised just before a page shows what has become of a write whose reply was lost. */
export const settledDoubts = ref(0)

let isUnasked = false

/** For a reading that begins by itself while the user may be typing: an overlay would swallow his next tap. */
export async function withoutOverlay(begin: () => unknown) {
  isUnasked = true
  begin()
  // A page may load in answer to what has changed.
  await nextTick()
  isUnasked = false
}

/** Blocks the screen until the work has settled, however it ends and whatever else is running. */
export async function withOverlay<T>(work: () => Promise<T>, title = '加载中...', isRead = false): Promise<T> {
  if (isUnasked && isRead) return work()
  const overlay = { title, isRead }
  overlays.push(overlay)
  try {
    return await work()
  } finally {
    overlays.splice(overlays.indexOf(overlay), 1)
  }
}

/** As `withOverlay`, for work that changes nothing: whoever no longer wants to wait may go back. */
export const whileReading = <T>(work: () => Promise<T>, title?: string) => withOverlay(work, title, true)

/** The data of a reply that must have succeeded; any other reply is told and ends the action. */
export function dataOf<T>(reply: ApiResponse<T>): T {
  if (reply.code === 200) return reply.data
  const text = reply.message || '操作失败'
  // A change of rights has its own prompt.
  if (reply.code !== 406) toast(text)
  throw new RequestError(text, reply.code)
}

/** As `dataOf`, for a read: 201 without data says that there is nothing. */
export const dataOrNone = <T>(reply: ApiResponse<T>) => (reply.code === 201 ? undefined : dataOf(reply))

/** For a call that has only succeeded if its data say so: a 200 with none, or with false, fails like a refusal. */
export function withData<T>(reply: ApiResponse<T>, text = '操作失败') {
  if (reply.code !== 200 || reply.data) return reply as ApiResponse<NonNullable<T>>
  toast(text)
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
  cancelVal?: string
  /** A notice with one button, which the back key and Escape press too. */
  delCancel?: boolean
  /** It is about the session, not about what the screen shows: it stays when that changes, and lies over the overlay. */
  appWide?: boolean
}

interface Prompt extends PromptOptions {
  id: number
  /** The confirmed write is running. */
  busy: boolean
  confirm(): void
  cancel(): void
}

/** The prompts that wait for an answer; the newest is shown, so "log in again" never waits behind a failed write. */
export const prompts = shallowReactive<Prompt[]>([])

let lastPromptId = 0

function openPrompt(options: PromptOptions) {
  let answer = (_isYes: boolean) => {}
  const prompt: Prompt = shallowReactive({
    ...options,
    id: ++lastPromptId,
    busy: false,
    confirm: () => answer(true),
    cancel() {
      if (prompts.includes(prompt)) prompts.splice(prompts.indexOf(prompt), 1)
      answer(false)
    },
  })
  // A double tap asks once.
  if (!prompts.some(({ title, content }) => title === options.title && content === options.content))
    prompts.push(prompt)

  /** Waits for the next answer; a no, or a prompt that has closed, ends the action. */
  async function confirmed() {
    const isYes = prompts.includes(prompt) && (await new Promise<boolean>((resolve) => (answer = resolve)))
    if (!isYes) throw new HandledError('cancelled')
  }
  return { prompt, confirmed }
}

/** For when the screen changes beneath them: a yes would be given to something else than the user sees. */
export function dropQuestions() {
  for (const prompt of prompts.filter(({ appWide }) => !appWide)) prompt.cancel()
}

/** Resolves when the user confirms. Cancelling rejects, which ends the caller's action in silence. */
export async function $showModal(options: PromptOptions) {
  const { prompt, confirmed } = openPrompt(options)
  await confirmed().finally(prompt.cancel)
}

/**
 * Asks, writes, and says `success` (nothing where that is empty). The question stays open and busy while the write
 * runs, and after a plain failure, so that it can be tried again. Resolves only once the write has succeeded.
 */
export async function confirmWrite<T>(
  { success = '操作成功！', ...options }: PromptOptions & { success?: string },
  write: () => Promise<ApiResponse<T>>,
) {
  const { prompt, confirmed } = openPrompt(options)
  try {
    for (;;) {
      await confirmed()
      prompt.busy = true
      try {
        const data = dataOf(await write())
        if (success) toastSuccess(success)
        return data
      } catch (error) {
        if (!(error instanceof HandledError) || error instanceof UnknownOutcome) throw error
      }
      prompt.busy = false
    }
  } finally {
    prompt.cancel()
  }
}

/** What nobody has caught. True if it was expected, and so is no matter for the console. */
export function tellUncaught(error: unknown) {
  if (error instanceof HandledError) return true
  toast(error instanceof Refusal ? error.msg : '出了点问题，请稍后重试')
  return error instanceof Refusal
}
