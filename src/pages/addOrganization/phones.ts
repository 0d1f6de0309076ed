import { checkHkPhone, isLoginNumber, MAINLAND } from '@/utils/patterns'

const lengths: Record<string, number | undefined> = { CN: 15, HK: 8, US: 10, BR: 11 }

export const getPhoneMaxlength = (area: string) => lengths[area]

/** A mobile with the country's prefix, a 400 number, a fixed line, a short service number. */
const mainlandLines = /^(((\+|00)?86-?)?1[3578]\d{9}|400-?\d{3}-?\d{4}|0\d{2,3}-?\d{7,8}|\d{5})$/

/** One that can be called. */
export const isContactNumber = (number: string, area: string) =>
  isLoginNumber(number, area) ||
  (area === MAINLAND && mainlandLines.test(number)) ||
  (area === 'HK' && checkHkPhone(number))

export const WRONG_NUMBER = '手机号码不正确'
