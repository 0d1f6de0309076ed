import { computed, nextTick, reactive, shallowReactive, shallowRef, watch } from 'vue'
import { revealInvalidField } from '@/platform/sight'
import { toast } from './feedback'
import { deepCopy } from './lists'
import type { Rules } from './rules'

export interface Form<Values> {
  /** A copy of what the form was given, for the fields to write into. */
  readonly values: Values
  /** What stands under each field: nothing until it has been changed or left, or the form has been checked. */
  readonly errors: { [Name in keyof Values]?: string }
  readonly isChanged: boolean
  /** For `v-bind` on a `qmv-form-input`: its text and its error. */
  field<Name extends keyof Values>(
    name: Name,
  ): { modelValue: Values[Name]; 'onUpdate:modelValue'(value: Values[Name]): void; onBlur(): void; errorMsg?: string }
  /** True if every rule holds; otherwise the user has been shown what is wrong. */
  check(): boolean
  /** Starts anew, unchanged and without errors: from these values (loaded, or just saved), else from the last start. */
  reset(values?: Partial<Values>): void
}

interface Options {
  /** True: the first complaint is a toast, and none stands at a field. A text: that toast, besides those at the fields. */
  toast?: true | string
}

/** Rules are asked in the order written. Several sets are asked one after the other: all "is it there?" first, say. */
export function useForm<Values extends object>(
  initial: Values,
  rules: NoInfer<Rules<Values> | Rules<Values>[]> = {},
  options: Options = {},
): Form<Values> {
  type Name = keyof Values
  const ruleSets: Rules<Values>[] = Array.isArray(rules) ? rules : [rules]
  const ruled = ruleSets.flatMap((set) => Object.keys(set) as Name[])

  const start = shallowRef(deepCopy(initial))
  const values = reactive(deepCopy(initial)) as Values
  const touched = shallowReactive(new Set<Name>())
  for (const name of new Set(ruled)) {
    watch(
      () => JSON.stringify(values[name]),
      () => touched.add(name),
      { flush: 'sync' },
    )
  }

  const complaints = computed(() => {
    const found = new Map<Name, string>()
    for (const set of ruleSets) {
      for (const name of Object.keys(set) as Name[]) {
        for (const rule of set[name] ?? []) {
          const text = !found.has(name) && rule(values[name], values)
          if (text) found.set(name, text)
        }
      }
    }
    return found
  })
  const errors = computed(() => {
    const shown = options.toast === true ? [] : [...complaints.value].filter(([name]) => touched.has(name))
    return Object.fromEntries(shown) as Form<Values>['errors']
  })

  return {
    values,
    get errors() {
      return errors.value
    },
    get isChanged() {
      return JSON.stringify(values) !== JSON.stringify(start.value)
    },

    field: (name) => ({
      modelValue: values[name],
      'onUpdate:modelValue': (value) => (values[name] = value),
      onBlur: () => touched.add(name),
      errorMsg: errors.value[name],
    }),

    check() {
      const [first] = complaints.value.values()
      if (!first) return true
      for (const name of ruled) touched.add(name)
      if (options.toast) toast(options.toast === true ? first : options.toast)
      void nextTick(revealInvalidField)
      return false
    },

    reset(given) {
      start.value = { ...start.value, ...deepCopy(given) }
      for (const name of Object.keys(values) as Name[]) if (!(name in start.value)) delete values[name]
      Object.assign(values, deepCopy(start.value))
      touched.clear()
    },
  }
}
