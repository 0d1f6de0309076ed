import { createModeling, getModelingList, type SavedApplication, updateModeling } from '@/api/modeling/modeling'
import { useModelStore } from '@/store/modelInfo'
import { UnknownOutcome } from '@/utils/errors'
import { dataOf, dataOrNone } from '@/utils/feedback'

/** Looked up in the list, where an application that was never saved is no error. */
async function listedStatus(skuAuditId: string, skuName: string) {
  const reply = await getModelingList({ pageNum: 1, pageSize: 20, skuName, barcode: '', isAudit: false, status: '' })
  return dataOrNone(reply)?.records?.find((row) => String(row.skuAuditId) === skuAuditId)?.status
}

/**
 * After a lost reply the next save first looks what has arrived: a draft is then updated, and not created again.
 * False if nothing was sent, because the application turns out to be submitted.
 */
export async function saveApplication(body: SavedApplication, isStoredDraft: boolean) {
  const store = useModelStore()
  if (store.unconfirmedName) {
    const status = await listedStatus(body.skuAuditId, store.unconfirmedName)
    if (status && status !== 'DRAFT') return false
    store.hasArrived ||= !!status
  }
  try {
    dataOf(await (isStoredDraft || store.hasArrived ? updateModeling : createModeling)(body))
    return true
  } catch (error) {
    if (error instanceof UnknownOutcome) store.unconfirmedName = body.skuName
    throw error
  }
}
