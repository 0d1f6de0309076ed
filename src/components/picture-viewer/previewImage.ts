import { shallowRef } from 'vue'
import { viewImage } from '@/api/goods/goods'
import { topPage } from '@/stack'
import { toast } from '@/utils/feedback'

/** What the app's one picture viewer shows. */
export const viewed = shallowRef<{ urls: string[]; start: number; loop: boolean }>()

export function showPictures(urls: string[], start = 0, { loop = false } = {}) {
  viewed.value = { urls, start, loop }
}

/** Shows the pictures of a goods. Templates have it as `$previewImage`. */
export async function previewImage(skuId: number | string) {
  const askedOn = topPage.value
  const reply = await viewImage({ skuIds: skuId })
  if (reply.code !== 200 || topPage.value !== askedOn) return
  const urls = reply.data?.[0]?.imageUrls
  if (urls?.length) showPictures(urls)
  else toast('暂无图片可查看')
}
