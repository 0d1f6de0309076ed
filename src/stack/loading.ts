import type { Component } from 'vue'
import type { PagePath } from '@/routes'
import { HandledError } from '@/utils/errors'
import { toast } from '@/utils/feedback'
import { createPage, keptTabs, pages, pathOf } from './pages'
import { findOpen } from './plan'

export interface Frame {
  load(path: string): Promise<Component>
  /** The pages to show for those that a reload, a typed address or an old history entry asks for. */
  admit(urls: string[]): string[]
}

/** What the stack needs of the layer above it; start-up fills it in. */
export const frame = {} as Frame

export async function newPage(url: string) {
  try {
    return createPage(url, await frame.load(pathOf(url)))
  } catch (cause) {
    toast('跳转失败')
    throw new HandledError(`${url} could not be loaded`, { cause })
  }
}

/** The open pages of these addresses, and new ones for the others. */
export const pagesFor = (urls: string[]) =>
  Promise.all(findOpen(urls, pages.value, keptTabs.value).map((open, index) => open ?? newPage(urls[index] ?? '')))

/** Fetches the file of a page that is about to be opened. Only the opening tells of a failure. */
export const preloadPage = (path: PagePath) => void frame.load(path).catch(() => {})
