/*
 * Fetches several dictionaries per request, by type or by enum name. Both calls send the same two
 * lists and leave the one they don't use empty.
 */
import { admin } from '@/utils/address'
import type { DictEntry } from '@/utils/records'
import { read } from '@/utils/request'

export type DictMap<Type extends string = string> = Partial<Record<Type, DictEntry[]>>

export const getDictsArray = (dictType: string[]) =>
  read<DictMap | null>(admin`/dict/data/mulitType`, { body: { dictType, systemEnum: [] }, hideLoading: true })

export const getEnumArray = (systemEnum: string[]) =>
  read<DictMap | null>(admin`/dict/data/mulitEnum`, { body: { dictType: [], systemEnum }, hideLoading: true })
