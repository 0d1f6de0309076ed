import { Refusal } from './refusal'
import type { Login } from './world'

const LIFE = 5 * 60_000
const TRIES = 5
/** A little under the app's shortest countdown, which starts before the call arrives. */
const RESEND_PAUSE = 55_000

/** The codes of one purpose. No message is sent from here, so each is `localCode`; it still has to be asked for. */
export function textCodes(localCode: string) {
  const sent = new WeakMap<Login, { at: number; triesLeft: number }>()
  return {
    send(login: Login) {
      if (Date.now() < (sent.get(login)?.at ?? 0) + RESEND_PAUSE)
        throw new Refusal(201, '验证码发送过于频繁，请稍后再试')
      sent.set(login, { at: Date.now(), triesLeft: TRIES })
    },
    check(login: Login, given: unknown) {
      const code = sent.get(login)
      if (!code?.triesLeft || Date.now() > code.at + LIFE) throw new Refusal(201, '验证码已失效，请重新获取')
      // Every try counts, or a code would let its holder guess the old password without end.
      code.triesLeft--
      if (given !== localCode) throw new Refusal(201, '验证码错误')
    },
    useUp: (login: Login) => void sent.delete(login),
  }
}
