/*
 * Reads and writes one stored value, which starts as true.
 */
import { stored } from '@/utils/storageUtil'

export const [getShowModelingTips, setShowModelingTips] = stored('showModelingTips', true)
