// Where a business alarm is handled.
import type { NotifyMessage } from '@/api/messages/message'
import type { OrderConfigInfo } from '@/utils/storageUtil'

/**
 * Used twice: these scenes open the cabinet's page and also need the owner check. A code added
 * here gets both.
 */
const CABINET_SCENES = [
  'MACHINE_LOCK_NOTIFY',
  'POWER_FAILURE_NOTIFY',
  'MACHINE_CAMERA_EXCEPTION_NOTIFY',
  'MACHINE_OFFLINE_NOTIFY',
  'DOOR_LOCK_EXCEPTION_NOTIFY',
  'MACHINE_STOP_SELL_NOTIFY',
  'LONG_TIME_OPEN_DOOR_NOTIFY',
  'MACHINE_POWER_FAILURE_NOTIFY',
  'MACHINE_DOOR_LOCK_EXCEPTION_NOTIFY',
  'MACHINE_TEMP_WARN_NOTIFY',
  'MULTI_NOSHOPPING_IN_MACHINE_ORDER_NOTIFY',
  'SHOPPING_CAMERA_OFFLINE',
  'OPEN_LOCK_EXCEPTION',
  'DOOR_SIGN_EXCEPTION',
  'GRAVITY_ASS_CAMERA_EXCEPTION',
]
/**
 * The two extra scenes lead to the orders tab, yet concern a cabinet that must still be the
 * user's.
 */
const OWNER_CHECKED = [...CABINET_SCENES, 'EXCEPTION_OPEN_DOOR_NOTIFY', 'SALE_ORDER_NUM_ZERO']

/**
 * Only the orders tab carries a filter along. Keeping it apart lets a switch on `to` give access
 * to handOver there and nowhere else.
 */
type Destination =
  | { to: 'cabinet' | 'stock' | 'workOrder' | 'complaint' | 'abnormalOrder' }
  | { to: 'ordersTab'; handOver: OrderConfigInfo }

// One code is known with a blank at its end.
const sceneOf = (alarm: NotifyMessage) => alarm.scenesCode?.trim() ?? ''

/**
 * True for a missing or unknown code as well; such an alarm then gets no destination.
 */
export const canBeHandled = (alarm: NotifyMessage) => sceneOf(alarm) !== 'PAYMENT_RISK_CONTROL'

/** The cabinet may have moved on since. */
export const needsOwnerCheck = (alarm: NotifyMessage) => OWNER_CHECKED.includes(sceneOf(alarm))

/** The order's page then shows its reminders. */
export const canBeReminded = ({ extInfo }: NotifyMessage) =>
  ['PAY_FAIL', 'PAY_PART', 'UN_PAY'].includes(extInfo?.payStatus ?? '') && !!extInfo?.phone

/**
 * Adds the origin to each filter. The parameter type leaves orderFrom out, so a caller can't be
 * expected to give it.
 */
const ordersTab = (filter: Omit<OrderConfigInfo, 'orderFrom'>): Destination => ({
  to: 'ordersTab',
  handOver: { orderFrom: 'message', ...filter },
})

/** Nothing for a scene that the app doesn't know. */
export function destinationOf(alarm: NotifyMessage): Destination | undefined {
  // Matches the trimmed code, so 'COMPLAIN_ORDER_NOTIFY ' reaches its case despite the blank.
  switch (sceneOf(alarm)) {
    case 'EXCEPTION_OPEN_DOOR_NOTIFY':
      return ordersTab({ orderTabType: 'abnormalOrder', checkedDealWithStatus: ['TODO'] })
    case 'SALE_ORDER_NUM_ZERO':
      return ordersTab({ orderTabType: 'saleOrder', alarmTime: alarm.alarmTime ?? undefined })
    case 'MULTI_NOSHOPPING_IN_CUSTOM_ORDER_NOTIFY':
      // Searches by the customer's number, as text; without one the search value is '' and only
      // the close reason narrows the list.
      return ordersTab({
        orderTabType: 'saleOrder',
        searchValue: String(alarm.extInfo?.phone ?? ''),
        checkedCloseList: ['NO_SHOPPING'],
      })
    case 'REPLENISHMENT_NOTIFY':
      return { to: 'stock' }
    case 'GUEST_LITIGATION_NOTIFY':
    case 'COMPLAIN_ORDER_NOTIFY':
      return { to: 'complaint' }
    case 'UN_FRIEND_ORDER_NOTIFY':
    case 'UN_SELL_ORDER_NOTIFY':
    case 'SHOPPING_NOTIFY':
      return { to: 'abnormalOrder' }
    case 'MACHINE_WORK_ORDER_PAID_NOTIFY':
    case 'MACHINE_WORK_ORDER_REJECTED_NOTIFY':
    case 'MACHINE_WORK_ORDER_ACCEPTED_NOTIFY':
    case 'MACHINE_WORK_ORDER_RETURN_PENDED_NOTIFY':
      return { to: 'workOrder' }
    default:
      // Cabinet scenes are found by the list instead of by cases, so this has to stay the last
      // resort before undefined.
      return CABINET_SCENES.includes(sceneOf(alarm)) ? { to: 'cabinet' } : undefined
  }
}
