import { checkHkPhone, phoneBRReg, phoneHongKongReg, phoneReg, phoneUSReg } from '@/utils/patterns'

export const MAINLAND = 'CN'

const lengths: Record<string, number | undefined> = { CN: 15, HK: 8, US: 10, BR: 11 }

export const getPhoneMaxlength = (area: string) => lengths[area]

/** The numbers of other areas than these aren't tested. */
const mobiles: Record<string, RegExp | undefined> = {
  CN: phoneReg,
  HK: phoneHongKongReg,
  US: phoneUSReg,
  BR: phoneBRReg,
}

/** A mobile with the country's prefix, a 400 number, a fixed line, a short service number. */
const mainlandLines = /^(((\+|00)?86-?)?1[3578]\d{9}|400-?\d{3}-?\d{4}|0\d{2,3}-?\d{7,8}|\d{5})$/

/** One that can log in: a mobile, and nothing around it. */
export const isLoginNumber = (number: string, area: string) => mobiles[area]?.test(number) ?? true

/** One that can be called. */
export const isContactNumber = (number: string, area: string) =>
  isLoginNumber(number, area) ||
  (area === MAINLAND && mainlandLines.test(number)) ||
  (area === 'HK' && checkHkPhone(number))

export const WRONG_NUMBER = '手机号码不正确'
