/*
 * Fills a store with draft fields and one loaded setting, clears it, and compares the whole state
 * with that of an untouched store.
 */
import { createPinia } from 'pinia'
import { expect, test } from 'vitest'
import { useOrganizationSetStore } from './organizationSetInfo'

test('clearing leaves nothing of the draft, and keeps what other screens stored', () => {
  const store = useOrganizationSetStore(createPinia())
  const kept = { operateSubmitInfo: { autoRefund: true } }
  store.$patch({ ...kept, submitInfo: { organizationName: '华南大区' }, appAuthCheckedAll: false })
  store.rolesArr.push({ roleId: 1, roleName: '补货员' })
  store.clearOrgSetInfo()
  // The untouched store needs a Pinia of its own; the same one would hand back the cleared store
  // itself.
  expect(store.$state).toEqual({ ...useOrganizationSetStore(createPinia()).$state, ...kept })
  expect(store.rolesArr).toEqual([])
})
