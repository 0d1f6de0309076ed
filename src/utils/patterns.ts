export const phoneReg = /^1[3-9]\d{9}$/
export const phoneHongKongReg = /^[4-9]\d{7}$/
const phoneUSReg = /\d{10}$/
const phoneBRReg = /\d{11}$/
export const emailReg = /^[^\s@]+@[^\s@.]+(\.[^\s@.]+)+$/

/** The area code of mainland China. */
export const MAINLAND = 'CN'

const mobiles: Record<string, RegExp | undefined> = {
  CN: phoneReg,
  HK: phoneHongKongReg,
  US: phoneUSReg,
  BR: phoneBRReg,
}

/**
 * A phone's keyboard adds one after each word that it completes, and a copied number is grouped by them. One from the
 * contacts also stands between marks of direction, which nobody sees.
 */
export const withoutBlanks = (text: string) => text.replace(/[\s\p{Bidi_Control}\u200b\u2060]/gu, '')

/** The code that a copied mobile may begin with, and how many digits follow it. */
const diallingCodes: Record<string, [code: string, length: number] | undefined> = {
  CN: ['86', 11],
  HK: ['852', 8],
  US: ['1', 10],
  BR: ['55', 11],
  SG: ['65', 8],
  // As work orders name them.
  China: ['86', 11],
  HongKong: ['852', 8],
}

/** As it is dialled within its area. */
export function withoutDiallingCode(number: string, area: string) {
  const [code, length] = diallingCodes[area] ?? []
  return code ? number.replace(new RegExp(`^\\D*(00)?${code}\\D*(?=(\\d\\D*){${length}}$)`), '') : number
}

/** The digits of a mobile, however they are written and grouped. */
export const mobileDigits = (typed: string, area = MAINLAND) =>
  withoutDiallingCode(typed.normalize('NFKC'), area).replace(/\D/g, '')

/** One that can log in: a mobile of that area, and nothing around it. The numbers of further areas aren't tested. */
export const isLoginNumber = (number: string, area: string) => mobiles[area]?.test(number) ?? true

export const checkChinaPhone = (text: string) => phoneReg.test(text)

/** A mobile or a fixed line, with or without the area code. */
export const checkHkPhone = (text: string) => /^((00)?852)?([4-9]\d{7}|(2[1-9]|3[145679])\d{6})$/.test(text)

/** A ".jpeg" has become a ".jpg" as it was picked. */
export const isPngOrJpg = (fileName: string) => /\.(png|jpg)$/i.test(fileName)

export type PasswordStrength = 'lower' | 'medium' | 'hight'

export function checkPasswordStrength(password: string): PasswordStrength {
  const kinds = [/\d/, /[a-z]/i, /[^\da-z\s]/i].filter((kind) => kind.test(password)).length
  return kinds === 3 ? 'hight' : kinds === 2 ? 'medium' : 'lower'
}
