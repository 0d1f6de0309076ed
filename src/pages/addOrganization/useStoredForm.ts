import { computed, shallowRef, watch } from 'vue'
import { onOutdated } from '@/stack'
import { toastSuccess } from '@/utils/feedback'
import type { Form } from '@/utils/form'
import { deepCopy } from '@/utils/lists'
import { useLoaded } from '@/utils/loaded'
import { answered } from '@/utils/records'

/** What the management page asks of a tab that edits. */
export interface Editor {
  isChanged(): boolean
  check(): boolean
  /** Rejects unless it was saved. */
  save(): Promise<void>
}

/** A form over what the back end keeps. Until that has come nothing counts as changed; a later reply spares what was typed. */
export function useStoredForm<Values extends object>(
  form: Form<Values>,
  load: () => Promise<Values>,
  isSame = (first: Values, second: Values) => JSON.stringify(first) === JSON.stringify(second),
) {
  const loaded = useLoaded(async () => answered(await load()))
  const snapshot = shallowRef<Values>()
  const isChanged = computed(() => !!snapshot.value && !isSame(form.values, snapshot.value))
  onOutdated(loaded.refresh)

  watch(
    () => loaded.data,
    (values) => {
      if (!isChanged.value) form.reset(values)
      snapshot.value = values
    },
    { flush: 'sync' },
  )

  async function saveBy(send: (values: Values) => Promise<unknown>, text: string) {
    const values = deepCopy(form.values)
    await send(values)
    toastSuccess(text)
    snapshot.value = values
    void loaded.refresh()
  }

  return { loaded, snapshot, isChanged: () => isChanged.value, saveBy }
}
