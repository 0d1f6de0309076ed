import type { BatchResult } from '@/api/cabinets/cabinet'
import { $showModal } from '@/utils/feedback'

/** Says that the back end runs the change as a batch, whose outcome isn't known yet. Resolves however it is closed. */
export const tellOfBatch = (title: string, machineNum: BatchResult['machineNum']) =>
  $showModal({
    title,
    content: `货柜总数：${machineNum ?? '--'}`,
    tip: '操作详情在电脑端【运营-货柜管理-货柜列表-批量操作记录】查看',
    confirmVal: '我知道了',
    delCancel: true,
  }).catch(() => {})
