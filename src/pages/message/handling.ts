// What "去处理" does.
import { checkMachineOwner, type NotifyMessage } from '@/api/messages/message'
import { getDetailInfo } from '@/api/organizations/organizationSetup'
import { getOrganizationList } from '@/api/session/login'
import { openPage, toOrderDetail, toOrdersTab } from '@/stack'
import { askToLeaveWork, isOverWork, WORK_IS_LOST } from '@/stack/leaveWork'
import { useUserStore } from '@/store/user'
import { doWithout } from '@/utils/errors'
import { confirmWrite, dataOf, toast, useBusy, whileReading, withData } from '@/utils/feedback'
import { isEmpty } from '@/utils/format'
import { briefly } from '@/utils/loaded'
import { hasPermission } from '@/utils/permissionUtil'
import { answered, type Numeric, type Organization } from '@/utils/records'
import { canBeReminded, destinationOf, needsOwnerCheck } from './scenes'

/**
 * Opens the page for the alarm's scene. It works within the current organization, so a switch has
 * to be finished before it is called.
 */
async function route(alarm: NotifyMessage) {
  const destination = destinationOf(alarm)
  const { machineId, machineCode, orderId, workOrderId, workOrderCode } = alarm.extInfo ?? {}
  // Shared by both order pages; showMessage is '1' only for an order in one of the unpaid states
  // that also has a phone number.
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
      // Awaited before the tab is opened, so the question about leaving work comes first. Without
      // the permission it isn't asked.
      if (hasPermission('tabbar_order_page')) await askToLeaveWork()
      return toOrdersTab(destination.handOver)
    case 'workOrder':
      if (!hasPermission('index_work_order')) return toast('暂无权限')
      return openPage('/pages/workOrder/detail/detail', {
        subWorkOrderCode: workOrderCode ?? '',
        subWorkOrderId: workOrderId ?? '',
      })
    default:
      return toast('暂无配置')
  }
}

/** As the user's own list has it, since only that names their roles there; it can't be asked for an id. */
async function organizationOf(id: Numeric): Promise<Organization> {
  // The detail comes first because its name is the search term for the list below, and because it
  // is the fallback if that list fails or lacks the id.
  const organization = dataOf(withData(await getDetailInfo({ id })))
  const orgName = organization.organizationName ?? ''
  const own = await briefly(getOrganizationList({ pageNo: 1, pageSize: 100, orgName }).catch(doWithout))
  // Compared as strings, since an id may be a number or a string: 7 and '7' must match.
  return own?.data?.records?.find((each) => String(each.organizationId) === String(id)) ?? organization
}

export function useHandling(markRead: (alarm: NotifyMessage) => Promise<void>) {
  const user = useUserStore()

  async function routeInItsOrganization(alarm: NotifyMessage) {
    const id = alarm.organizationId ?? user.organizationId ?? ''
    // An alarm without an organization takes the user's own id, so it never asks for a switch.
    if (String(id) !== String(user.organizationId)) {
      const organization = await whileReading(() => organizationOf(id))
      const name = `${isEmpty(organization.organizationName)}(${organization.organizationId})`
      // The switch is awaited, so that the page opened by route loads within the new organization.
      // A rejection here leaves route uncalled.
      await confirmWrite(
        {
          title: '提示',
          warning: isOverWork() ? WORK_IS_LOST : undefined,
          content: `确定将系统切换组织至【${name}】处理该异常？`,
          success: '',
        },
        async () => answered(await user.changeOrganizationBeneath(organization)),
      )
    }
    await route(alarm)
  }

  const [handle] = useBusy(async (alarm: NotifyMessage) => {
    // Comes before everything else: if the cabinet isn't the user's, the alarm is neither marked
    // as read nor routed.
    if (needsOwnerCheck(alarm) && !dataOf(await checkMachineOwner({ machineId: alarm.extInfo?.machineId })))
      return toast('当前无该货柜权限！')
    // Both start at once, so the read mark doesn't wait for the user to confirm a switch of
    // organization.
    await Promise.all([markRead(alarm), routeInItsOrganization(alarm)])
  })
  return handle
}
