/*
 * Holds the kinds of identity document and the checks on their numbers and pictures. The form's
 * wording and its number check both go through `isIdCard`, so they agree on when a document counts
 * as an identity card.
 */
import type { MerchantType } from '@/api/onboarding/payManage'
import { isPngOrJpg } from '@/utils/patterns'

/**
 * Also the type that `draftOf` falls back to when none was saved.
 */
export const ID_CARD = 1
export const LONG_TERM = '长期'

const TRAVEL_PERMIT = '港澳居民来往内地通行证'
const RESIDENCE_PERMIT = '港澳台居民居住证'

/** `ali`: Alipay takes it too, as it must for the legal person. `sample`: what the example pictures are headed. */
export const DOCUMENT_TYPES = [
  { value: ID_CARD, label: '中国大陆居民-身份证', ali: true, sample: '居民身份证' },
  { value: 7, label: '港澳居民证', ali: false, sample: RESIDENCE_PERMIT, sampleBack: '港澳居民居住证' },
  { value: 8, label: '台湾居民证', ali: false, sample: RESIDENCE_PERMIT, sampleBack: '台湾居民居住证' },
  { value: 6, label: '外国人居留证', ali: true, sample: '外国人居留证' },
  { value: 3, label: '中国香港居民-来往内地通行证', ali: true, sample: TRAVEL_PERMIT },
  { value: 4, label: '中国澳门居民-来往内地通行证', ali: true, sample: TRAVEL_PERMIT },
  { value: 5, label: '中国台湾居民-来往大陆通行证', ali: true, sample: '台湾居民来往大陆通行证' },
  { value: 2, label: '其他国家或地区居民-护照', ali: false },
]

export const documentOf = (certType: number) => DOCUMENT_TYPES.find(({ value }) => value === certType)

/** A person applies with their identity card, whatever type was saved. */
export const isIdCard = (certType: number, merchantType?: MerchantType | '') =>
  merchantType === 'PERSON' || certType === ID_CARD

export const kindWord = (certType: number, merchantType?: MerchantType | '') =>
  isIdCard(certType, merchantType) ? '身份证' : '证件'

/**
 * Tests the shape only: 15 digits, or 17 digits followed by a digit or an X of either case. An
 * empty text fails.
 */
export const isIdNumber = (text: string) => /^(\d{15}|\d{17}[\dXx])$/.test(text)

const LARGEST_MB = 5

/**
 * Gives the text of the complaint, or `false` when there is none. Size is tested first, and a
 * picture of exactly 5 × 1024 × 1024 = 5242880 bytes still passes.
 */
export function pictureComplaint({ name, size }: Pick<File, 'name' | 'size'>) {
  if (size > LARGEST_MB * 1024 * 1024) return `上传图片大小不能超过${LARGEST_MB}MB!`
  return !isPngOrJpg(name) && '只能上传png，jpg格式的图片'
}
