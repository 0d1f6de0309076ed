/*
 * Carries out what the user can do to a door or its cabinet from the detail page. Most functions
 * hand their question and the API call to the door's own `command`; a toast or an analytics report
 * follows only once that has resolved, so a rejection skips both. `resumeSale` runs its own
 * sequence of question, call, possible second question and outcome, and asks `isOnSale` when the
 * reply leaves the outcome open.
 */
import * as api from '@/api/cabinets/cabinet'
import { tellOfBatch } from '@/areas/cabinets/batchNotice'
import { $SDK } from '@/platform/analytics'
import { useUserStore } from '@/store/user'
import { HandledError } from '@/utils/errors'
import { $showModal, dataOf, toast, toastSuccess, whileReading } from '@/utils/feedback'
import type { Door } from './useCabinet'

// Each command asks first, and resolves only when the back end has accepted it.

export const report = (action: string) => $SDK.onEvent('访问货柜详情', `点击${action}`)

const SCAN_FIRST = '视重刷脸柜、视重nfc柜需要在设备前点【扫码开门】打开二维码后，再点击远程开门才能开门成功'

/** For what the device does at once, and the page doesn't show. */
const instruction = { warning: '风险操作', success: '', changesNothing: true }

export async function openDoor({ ref, equipment, command }: Door, machineCode: string) {
  // Extra advice for cabinets that weigh or read NFC; others get no tip.
  const tip = equipment.isGravity || equipment.isNFC ? SCAN_FIRST : undefined
  await command({ ...instruction, title: '远程开门', content: '下发远程开门指令？', tip }, () =>
    api.openDoor({ machineId: ref.machineId, machineCode, doorNumEnum: ref.doorNum }),
  )
  toast('指令已下发,请及时查看门锁状态')
  report('远程开门')
}

export async function reboot({ ref, command }: Door) {
  await command({ ...instruction, title: '重启货柜', content: '确定要重启货柜吗？' }, () =>
    api.rebootMachine({ ...ref, operaMachineStatus: 'SOFT' }),
  )
  toast('指令下发成功！')
  report('重启货柜')
}

export function lock({ ref, command }: Door, machineCode: string) {
  const content = '强制锁定商户货柜，消费者将不能购物。解锁恢复售卖需要组织操作，商户不能自行恢复售卖。确定要操作吗?'
  return command({ title: '锁定', content }, () =>
    api.lockMachineStatus({ ...ref, machineCode, operaMachineStatus: 'LOCK' }),
  )
}

export const unlock = ({ ref, command }: Door, machineCode: string) =>
  command({ title: '解锁', content: '确定要操作吗？' }, () =>
    api.lockMachineStatus({ ...ref, machineCode, operaMachineStatus: 'UNLOCK' }),
  )

export async function stopSale({ ref, command }: Door, machineCode: string) {
  await command({ content: '停售货柜，消费者将不能购物。确定要操作吗？' }, () =>
    api.updateMachineSellStatusForChangePid({ ...ref, machineCode, operaMachineOperaStatus: 'MERCHANT_DISABLE' }),
  )
  report('停售')
}

/**
 * Unlike its neighbours this addresses ALL_DOOR, so it concerns the whole cabinet whichever door
 * is open on the page.
 */
export async function withdraw({ ref, command }: Door) {
  await command({ content: '将货柜置为未投放，消费者将不能购物。确定要操作吗?' }, () =>
    api.updateMachineSellStatusBatch({
      batchOperaMachine: [{ machineId: ref.machineId, doorNum: 'ALL_DOOR' }],
      operaMachineOperaStatus: 'UNDISTRIBUTED',
    }),
  )
  report('未投放')
}

async function isOnSale(door: api.DoorRef) {
  try {
    const detail = dataOf(await whileReading(() => api.getMachineDetail(door)))
    // A missing detail or an empty status list counts as not on sale.
    return detail?.companyMachineStatusVOList?.[0]?.operaStatus === 'ABLE'
  } catch (error) {
    toast('操作结果未知，请核实后再试')
    // Thrown on, so that `resumeSale` claims neither success nor failure after a read that failed.
    throw error
  }
}

/** Not a `command`: one refusal leads to a second question, and a batch must not read as done. */
export async function resumeSale({ ref, readAnew }: Door) {
  const resumption = { ...ref, operaMachineOperaStatus: 'ABLE' } as const
  await $showModal({ content: '确定要恢复货柜正常售卖吗？' })
  let reply = await api.updateMachineSellStatusForChangePid(resumption)
  // This code means that the cabinet isn't filed yet. A merchant is stopped with the reply's
  // message; anyone else may confirm again, and the same request is repeated with
  // `compulsoryRestore`.
  if (reply.code === 59998) {
    if (useUserStore().isMerchant) throw new HandledError(reply.message)
    await $showModal({ content: '货柜尚未在UP售货机系统中完成建档，是否强制恢复售卖？' })
    reply = await api.updateMachineSellStatusForChangePid({ ...resumption, compulsoryRestore: 'YES' })
  }
  // Whatever the last reply says.
  void readAnew()
  const result = dataOf(reply)
  // A batch that succeeded gets its own notice with the number of machines, and neither the
  // success toast nor the report below.
  if (result?.hasAvMachine && result.operateSuccess) return tellOfBatch('恢复售卖', result.machineNum)
  // A batch that didn't come about leaves open whether this door sells again.
  if (result?.hasAvMachine && !(await isOnSale(ref))) {
    toast('操作失败')
  } else {
    // Reached without a batch, or when the door reads ABLE although its batch did not succeed.
    toastSuccess('操作成功！')
    report('恢复售卖')
  }
}
