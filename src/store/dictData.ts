import { defineStore } from 'pinia'
import { computed, shallowReactive } from 'vue'
import { type DictMap, getDictsArray, getEnumArray, type SentDicts } from '@/api/dictionaries/dict'
import { onShow } from '@/stack'
import { dataOf } from '@/utils/feedback'
import { JOINING_TIME } from '@/utils/request/session'
import { stored } from '@/utils/storageUtil'

const [getEnums, setEnums] = stored<DictMap>('enumDataList', {})

const dictsOf = (sent: SentDicts): DictMap =>
  Object.fromEntries(Object.entries(sent ?? {}).map(([type, entries]) => [type, entries ?? []]))

/** Dictionaries are kept for this run of the app, enums across runs. */
export const useDictStore = defineStore('dictData', () => {
  const dictDataList = shallowReactive<DictMap>({})
  const underWay = new Map<string, Promise<void>>()
  const everAsked = new Set<string>()

  async function fetchTypes(types: string[]) {
    const forget = () => {
      for (const type of types) underWay.delete(type)
    }
    setTimeout(forget, JOINING_TIME)
    try {
      Object.assign(dictDataList, dictsOf(dataOf(await getDictsArray(types))))
    } finally {
      forget()
    }
  }

  /** Asks only for the types that are neither cached nor were asked for just now. */
  async function GetDictData<Type extends string>(types: readonly Type[]): Promise<DictMap<Type>> {
    for (const type of types) everAsked.add(type)
    const missing = [...new Set(types)].filter((type) => !dictDataList[type] && !underWay.has(type))
    if (missing.length > 0) {
      const call = fetchTypes(missing)
      for (const type of missing) underWay.set(type, call)
    }
    await Promise.all(types.map((type) => underWay.get(type)))
    return Object.fromEntries(types.map((type) => [type, dictDataList[type]])) as DictMap<Type>
  }

  /** For whoever misses one without knowing its type. Resolves once all are there. */
  const askAgain = () => GetDictData([...everAsked])

  async function GetEnumData(names: string[]) {
    const enums = dictsOf(dataOf(await getEnumArray(names)))
    setEnums({ ...getEnums(), ...enums })
  }

  return { dictDataList, enumDataList: computed(getEnums), GetDictData, askAgain, GetEnumData }
})

/** The dictionaries that a screen shows, filled in as they arrive. Missing ones are asked for at every showing. */
export function useDicts<Type extends string>(...types: Type[]): Readonly<DictMap<Type>> {
  const store = useDictStore()
  onShow(() => store.GetDictData(types))
  return store.dictDataList as DictMap<Type>
}
