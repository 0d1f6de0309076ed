/*
 * Fetches several dictionaries per request, by type or by enum name; each call leaves the other's
 * list empty.
 */
import { admin } from '@/utils/address'
import type { DictEntry } from '@/utils/records'
import { read } from '@/utils/request'

/**
 * Unlike in `SentDicts`, a dictionary here is a list or absent, not null.
 */
export type DictMap<Type extends string = string> = Partial<Record<Type, DictEntry[]>>

/** A dictionary that has no entries may come as null. */
export type SentDicts = Record<string, DictEntry[] | null> | null

const quietly = { hideLoading: true, appWide: true }

export const getDictsArray = (dictType: string[]) =>
  read<SentDicts>(admin`/dict/data/mulitType`, { body: { dictType, systemEnum: [] }, ...quietly })

export const getEnumArray = (systemEnum: string[]) =>
  read<SentDicts>(admin`/dict/data/mulitEnum`, { body: { dictType: [], systemEnum }, ...quietly })
