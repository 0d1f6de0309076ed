/*
 * Decides what the caller of a request gets: a resolved `ApiResponse` or a thrown error, with the
 * toast, login question or log entry that belongs to it. `outcomeOf` passes failed and empty
 * replies to `httpFailure` and judges the rest by the code in the body. For a write, `perform`
 * asks `isLost` beforehand and throws `unknownOutcome` instead.
 */
import { NoReply } from '@/platform/http'
import { isEndpointInArray, uploadAlisLog } from '../api/aliYunLog'
import { Refusal, RequestError, UnknownOutcome } from '../errors'
import { $showModal, toast } from '../feedback'
import type { ApiResponse } from '../records'
import { getOrganizationInfo } from '../storageUtil'
import { isGoodsCall } from './paths'
import { askToLogIn, host, raiseSessionNumber } from './session'
import { failureText, isHttpSuccess, type Reply } from './wire'

const fixedTexts: Record<number, string | undefined> = {
  401: '认证失败，无法访问系统资源',
  403: '当前操作没有权限',
  404: '访问资源不存在',
}

/**
 * A fixed text wins over the back end's message: a 403 with "denied" still reads 当前操作没有权限.
 */
const refusalText = (code: number, message?: string) => fixedTexts[code] ?? (message || '系统未知错误,请反馈给管理员')

export function refuse(code: number, message?: string) {
  const text = refusalText(code, message)
  toast(text)
  return text
}

function httpFailure(reply: Reply | NoReply): ApiResponse<never> {
  const { status, body }: Partial<Reply> = reply instanceof NoReply ? {} : reply
  if (body?.code === 406) {
    toast('权限变更')
    askToLogIn({ content: '权限变更', confirmVal: '去登录' })
    // Calls under way compare this number when their reply arrives and are then dropped in
    // silence. The present call has already passed that check.
    raiseSessionNumber()
    return { code: 406, message: body.message ?? '' }
  }
  const text = failureText(reply)
  toast(text)
  throw new RequestError(text, body?.code, body?.data, status)
}

/** Nothing in it says whether the back end has carried the call out. */
export const isLost = (reply: Reply | NoReply) =>
  reply instanceof NoReply || [502, 504].includes(reply.status) || (isHttpSuccess(reply) && !reply.body)

export function unknownOutcome(doubtScreen = host.prepareDoubt()) {
  const content = '操作结果未知，请核实后再试'
  const check = doubtScreen()
  const answers = check
    ? { confirmVal: '去核实', cancelVal: '留在本页', tip: '去核实会离开本页，已填写的内容不会保留' }
    : { delCancel: true }
  // Not awaited, so the caller gets its error at once. The empty handler takes the rejection that
  // comes when the question is cancelled.
  $showModal({ content, appWide: true, ...answers }).then(check, () => {})
  return new UnknownOutcome(content)
}

/** Tells the user and the log what they need to know of a reply, and returns or throws what the caller gets. */
export function outcomeOf(
  url: string,
  params: unknown,
  reply: Reply | NoReply,
  answers: number[] = [],
): ApiResponse<unknown> {
  if (reply instanceof NoReply || !isHttpSuccess(reply) || !reply.body) return httpFailure(reply)
  const { body } = reply
  // A missing code, 0 and text that is no number all count as success.
  const code = Number(body.code) || 200
  const message = body.message ?? ''
  const log = (level: Parameters<typeof uploadAlisLog>[0]) => uploadAlisLog(level, { url, params, resolve: body })

  if (code === 200) {
    if (isEndpointInArray(url)) log('info')
    return { code, message, data: body.data }
  }
  // Stands before the other codes, so a caller that names one handles it itself, without a toast.
  if (answers.includes(code)) {
    log('Error')
    throw new Refusal((isGoodsCall(url) && body.msg) || refusalText(code, message), code, body.data)
  }
  if (code === 406) {
    askToLogIn({ content: '权限变更，请重新登录！', confirmVal: '去登录' })
    return { code, message }
  }
  // A 201 that carries data falls through and is thrown as a refusal.
  if (code === 201 && !body.data) return { code, message }
  if (code === 59998 && !body.data) {
    // An organization may overrule this refusal, so its screen asks; a merchant is only told.
    if (Number(getOrganizationInfo()?.organizationType) !== 1) refuse(code, message)
    return { code, message }
  }
  const text = refuse(code, message)
  log(code === 500 ? 'Fatal' : 'Error')
  throw new RequestError((isGoodsCall(url) && body.msg) || text, code, body.data, reply.status)
}
