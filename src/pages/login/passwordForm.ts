/*
 * Grades a password and finds the first fault of a form, with the grade as its last test.
 */
import { checkPasswordStrength, type PasswordStrength } from '@/utils/patterns'

interface PasswordForm {
  account: string
  code: string
  password: string
  confirmation: string
}

export const levelOf = (password: string): PasswordStrength =>
  password.length < 8 ? 'lower' : checkPasswordStrength(password)

/** The first reason why the form can't be sent. */
export function refusalOf({ account, code, password, confirmation }: PasswordForm) {
  if (!account || !password || !code) return '请输入完整的信息！'
  // An empty confirmation isn't caught above, so it is refused here as a mismatch.
  if (password !== confirmation) return '两次密码不一致！'
  if (password.length < 8 || password.length > 18) return '请输入8-18位密码！'
  if (levelOf(password) === 'lower') return '请按要求设置密码'
  return undefined
}
