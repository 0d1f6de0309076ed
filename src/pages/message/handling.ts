// What "去处理" does.
import { checkMachineOwner, type NotifyMessage } from '@/api/messages/message'
import { getDetailInfo } from '@/api/organizations/organizationSetup'
import { openPage, toOrderDetail, toOrdersTab } from '@/stack'
import { useUserStore } from '@/store/user'
import { confirmWrite, dataOf, toast, useBusy, whileReading, withData } from '@/utils/feedback'
import { isEmpty } from '@/utils/format'
import { answered } from '@/utils/records'
import { canBeReminded, destinationOf, needsOwnerCheck } from './scenes'

function route(alarm: NotifyMessage) {
  const destination = destinationOf(alarm)
  const { machineId, machineCode, orderId, workOrderId, workOrderCode } = alarm.extInfo ?? {}
  const order = { orderId: orderId ?? '', showMessage: canBeReminded(alarm) ? '1' : '0' } as const
  switch (destination?.to) {
    case 'cabinet':
      return openPage('/pages/containerDetail/containerDetail', { id: machineId ?? '', doorNum: 1, machineCode })
    case 'stock':
      return openPage('/pages/containerInventory/containerInventory')
    case 'complaint':
      return openPage('/pages/orderDetail/orderDetail', { ...order, type: 'complaintsOrder' })
    case 'abnormalOrder':
      return toOrderDetail({ ...order, type: 'abnormalOrder', openPage: 'abnormal' })
    case 'ordersTab':
      return toOrdersTab(destination.handOver)
    case 'workOrder':
      return openPage('/pages/workOrder/detail/detail', {
        subWorkOrderCode: workOrderCode ?? '',
        subWorkOrderId: workOrderId ?? '',
      })
    default:
      return toast('暂无配置')
  }
}

export function useHandling(markRead: (alarm: NotifyMessage) => Promise<void>) {
  const user = useUserStore()

  async function routeInItsOrganization(alarm: NotifyMessage) {
    const id = alarm.organizationId ?? user.organizationId ?? ''
    if (String(id) !== String(user.organizationId)) {
      const organization = dataOf(withData(await whileReading(() => getDetailInfo({ id }))))
      const name = `${isEmpty(organization.organizationName)}(${organization.organizationId})`
      await confirmWrite(
        { title: '提示', content: `确定将系统切换组织至【${name}】处理该异常？`, success: '' },
        async () => answered(await user.changeOrganizationBeneath(organization)),
      )
    }
    await route(alarm)
  }

  const [handle] = useBusy(async (alarm: NotifyMessage) => {
    if (needsOwnerCheck(alarm) && !dataOf(await checkMachineOwner({ machineId: alarm.extInfo?.machineId })))
      return toast('当前无该货柜权限！')
    await Promise.all([markRead(alarm), routeInItsOrganization(alarm)])
  })
  return handle
}
