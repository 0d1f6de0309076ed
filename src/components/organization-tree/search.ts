/*
 * Searches organizations by name, page by page: `search` stores the text and reloads the list,
 * whose loader reads the name anew for each page.
 */
import { ref } from 'vue'
import { getOrgSearchDataNew, type OrganizationFilter } from '@/api/organizations/organization'
import { dataOrNone } from '@/utils/feedback'
import { usePagedList } from '@/utils/pagedList'
import { answered, type PageQuery } from '@/utils/records'

/** The search by name that takes a tree's place for as long as `name` isn't empty. */
export function useOrganizationSearch({ onlyEnabled, ...filter }: OrganizationFilter & { onlyEnabled?: boolean }) {
  const name = ref('')

  async function load({ pageNum: pageNo, pageSize }: PageQuery) {
    const found = dataOrNone(await getOrgSearchDataNew({ ...filter, organizationName: name.value, pageNo, pageSize }))
    // Filtered after the reply, so a page may hold fewer rows than were asked for, or none.
    const records = (found?.records ?? []).filter((row) => !onlyEnabled || row.enableStatus === 'ENABLE')
    return answered(found ? { ...found, records } : null)
  }
  const list = usePagedList(load, { key: (row) => row.organizationId, pageSize: 100, immediate: false })

  function search(text = '') {
    name.value = text
    // An empty text leaves the list untouched and returns '' instead of a promise.
    return name.value && list.reload()
  }
  return { name, list, search }
}
