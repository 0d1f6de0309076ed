import { ref } from 'vue'
import { onBackPress, useTitleBar } from '@/stack'

export const DELETE_QUESTION = { title: '确认删除', content: '是否确认删除所选条目？', success: '删除成功！' }

/** A list's mode for choosing what to delete. It has a title of its own, and the back key leaves it. */
export function useDeleteMode(title: string, forgetChoice: () => void, titleAfter?: string) {
  const isDeleting = ref(false)
  const restingBar = ref({})

  function endDeleting() {
    isDeleting.value = false
    if (titleAfter) restingBar.value = { title: titleAfter }
    forgetChoice()
  }

  useTitleBar(() => (isDeleting.value ? { title } : restingBar.value))
  onBackPress(() => {
    if (!isDeleting.value) return false
    endDeleting()
    return true
  })
  return { isDeleting, endDeleting }
}
