import * as api from '@/api/cabinets/cabinet'
import { $SDK } from '@/platform/analytics'
import { useUserStore } from '@/store/user'
import { HandledError } from '@/utils/errors'
import { $showModal, confirmWrite, dataOf, toast, toastSuccess, withOverlay } from '@/utils/feedback'
import { isNumEmpty } from '@/utils/format'
import type { Maybe } from '@/utils/records'

// Each command asks first, and resolves only when the back end has accepted it.

export const report = (action: string) => $SDK.onEvent('访问货柜详情', `点击${action}`)

const warning = '风险操作'
const SCAN_FIRST = '视重刷脸柜、视重nfc柜需要在设备前点【扫码开门】打开二维码后，再点击远程开门才能开门成功'

export async function openDoor({ machineId, doorNum }: api.DoorRef, machineCode: string, needsScan: Maybe<boolean>) {
  const tip = needsScan ? SCAN_FIRST : undefined
  await confirmWrite({ title: '远程开门', warning, content: '下发远程开门指令？', tip, success: '' }, () =>
    api.openDoor({ machineId, machineCode, doorNumEnum: doorNum }),
  )
  toast('指令已下发,请及时查看门锁状态')
  report('远程开门')
}

export async function reboot(door: api.DoorRef) {
  await confirmWrite({ title: '重启货柜', warning, content: '确定要重启货柜吗？', success: '' }, () =>
    api.rebootMachine({ ...door, operaMachineStatus: 'SOFT' }),
  )
  toast('指令下发成功！')
  report('重启货柜')
}

export function lock(door: api.DoorRef, machineCode: string) {
  const content = '强制锁定商户货柜，消费者将不能购物。解锁恢复售卖需要组织操作，商户不能自行恢复售卖。确定要操作吗?'
  return confirmWrite({ title: '锁定', content }, () =>
    api.lockMachineStatus({ ...door, machineCode, operaMachineStatus: 'LOCK' }),
  )
}

export const unlock = (door: api.DoorRef, machineCode: string) =>
  confirmWrite({ title: '解锁', content: '确定要操作吗？' }, () =>
    api.lockMachineStatus({ ...door, machineCode, operaMachineStatus: 'UNLOCK' }),
  )

export async function stopSale(door: api.DoorRef, machineCode: string) {
  await confirmWrite({ content: '停售货柜，消费者将不能购物。确定要操作吗？' }, () =>
    api.updateMachineSellStatusForChangePid({ ...door, machineCode, operaMachineOperaStatus: 'MERCHANT_DISABLE' }),
  )
  report('停售')
}

export async function withdraw({ machineId }: api.DoorRef) {
  await confirmWrite({ content: '将货柜置为未投放，消费者将不能购物。确定要操作吗?' }, () =>
    api.updateMachineSellStatusBatch({
      batchOperaMachine: [{ machineId, doorNum: 'ALL_DOOR' }],
      operaMachineOperaStatus: 'UNDISTRIBUTED',
    }),
  )
  report('未投放')
}

async function isOnSale(door: api.DoorRef) {
  const detail = dataOf(await withOverlay(() => api.getMachineDetail(door), undefined, true))
  return detail?.companyMachineStatusVOList?.[0]?.operaStatus === 'ABLE'
}

/**
 * Resolves with the number of cabinets where it ran as a batch, whose outcome isn't known yet.
 * Not a `confirmWrite`: one refusal leads to a second question, and a batch must not read as done.
 * `onAnswered` hears of the last reply, whatever it says.
 */
export async function resumeSale(door: api.DoorRef, onAnswered: () => void) {
  const command = { ...door, operaMachineOperaStatus: 'ABLE' } as const
  await $showModal({ content: '确定要恢复货柜正常售卖吗？' })
  let reply = await api.updateMachineSellStatusForChangePid(command)
  if (reply.code === 59998) {
    if (useUserStore().isMerchant) throw new HandledError(reply.message)
    await $showModal({ content: '货柜尚未在UP售货机系统中完成建档，是否强制恢复售卖？' })
    reply = await api.updateMachineSellStatusForChangePid({ ...command, compulsoryRestore: 'YES' })
  }
  onAnswered()
  const result = dataOf(reply)
  if (result?.hasAvMachine && result.operateSuccess) return isNumEmpty(result.machineNum)
  // A batch that didn't come about leaves open whether this door sells again.
  if (result?.hasAvMachine && !(await isOnSale(door))) {
    toast('操作失败')
  } else {
    toastSuccess('操作成功！')
    report('恢复售卖')
  }
  return undefined
}
