/*
 * Decides which operations the detail page offers for a door. Permissions, the user's role, the
 * door's state and its equipment go in; groups of entries with text and icon come out, in the
 * order they are listed here. Nothing is read or stored, so a changed situation needs a new call.
 */
import type { MachineTraits } from '@/api/cabinets/cabinet'
import { toNumber } from '@/utils/format'
import type { PermissionKey } from '@/utils/permissionTable'
import type { Maybe, Numeric } from '@/utils/records'

/** What a door is fitted with; whatever could not be loaded is missing. */
export interface Equipment extends MachineTraits {
  thermostat?: Maybe<boolean>
  hasServiceId?: boolean
}

export interface Situation extends Equipment {
  /**
   * Taken off its object before it is called, so an implementation must not rely on `this`.
   */
  may(key: PermissionKey): boolean
  isMerchant: boolean
  isTopLevel: boolean
  workStatus: Maybe<string>
  machineType?: Maybe<Numeric>
  /** Missing while the door isn't loaded. */
  doorStatus?: Maybe<string>
}

/**
 * The union of all the texts below, so adding or renaming an entry changes this type too.
 */
export type Operation = ReturnType<typeof offeredOperations>[number][number]['text']

/** The entries of the grid in their groups; a group without entries is left out. */
export function offeredOperations(situation: Situation) {
  const { may, isMerchant, isTopLevel, workStatus, doorStatus } = situation
  const machineType = toNumber(situation.machineType)
  const weighsOrTaps = situation.isGravity || situation.isNFC
  // Type 1 qualifies by itself; any other type does if the cabinet weighs or reads NFC.
  const watchesGoods = machineType === 1 || weighsOrTaps
  const mayLock = !isMerchant && may('machine_lock_unlock')
  // `Text` keeps each literal, without which `Operation` would be a plain string. `shown` takes
  // any value, and its truthiness decides, so a lamp code or a door status can serve as the
  // condition.
  const entry = <Text extends string>(text: Text, icon: string, shown: unknown) => ({ text, icon, shown })
  // A status that isn't loaded differs from every code: a missing work status offers unlocking,
  // and a missing door status still offers resuming the sale, but not changing the organization.
  const groups = [
    [
      entry('在售商品', 'onSale', true),
      entry('远程开门', 'openDoor', may('machine_open_door')),
      entry('重启货柜', 'reboot', may('machine_restart')),
      entry('修改库存', 'editStock', isMerchant && may('machine_stock_update')),
    ],
    [
      entry('锁定', 'lock', mayLock && workStatus === 'ABLE'),
      entry('解锁', 'unlock', mayLock && workStatus !== 'ABLE'),
      entry('停售', 'stopSale', isMerchant && may('machine_stop_sale')),
      entry('恢复售卖', 'resumeSale', may('machine_renew_sale') && (isMerchant || doorStatus !== 'UNDISTRIBUTED')),
      entry('未投放', 'notReleased', isMerchant && may('machine_not_released')),
      entry('音量设置', 'volume', may('machine_set_volume') && (machineType === 1 || machineType === 3)),
      entry('自动停售', 'autoStop', may('machine_auto_lock') && watchesGoods),
      entry('拍照设置', 'takePhoto', may('machine_take_photo') && watchesGoods),
      entry('温度管理', 'thermometer', may('machine_temperature_manage') && situation.thermostat),
      entry('照明设置', 'lighting', situation.lampModeCode),
      entry('更换组织', 'changeOrg', !isMerchant && doorStatus && doorStatus !== 'FACTORY'),
      entry(
        '支付宝准入门槛',
        'threshold',
        isMerchant && may('machine_risk_assessment') && !weighsOrTaps && situation.hasServiceId,
      ),
    ],
    [
      entry('货柜库存', 'doorStock', may('machine_stock_select')),
      entry('货柜订单', 'order', may('machine_order_select')),
      entry('货柜工单', 'repair', may('index_work_order') && (isMerchant || isTopLevel)),
    ],
  ]
  return groups.map((group) => group.filter(({ shown }) => shown)).filter((group) => group.length > 0)
}
