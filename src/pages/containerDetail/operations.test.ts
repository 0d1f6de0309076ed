/*
 * Checks which entries the grid offers, in which order and group, by writing the whole grid as one
 * line of text. Each case changes a few traits of the same merchant, who holds every right at a
 * cabinet without special equipment.
 */
import { expect, test } from 'vitest'
import { offeredOperations, type Situation } from './operations'

const merchant: Situation = {
  // Grants every permission, so an entry missing from a grid is missing for another reason than
  // rights.
  may: () => true,
  isMerchant: true,
  isTopLevel: false,
  workStatus: 'ABLE',
  machineType: 2,
  doorStatus: 'ABLE',
}
const FIRST = '在售商品 远程开门 重启货柜'
const merchantWith = (settings: string) =>
  `${FIRST} 修改库存 | 停售 恢复售卖 未投放 ${settings} | 货柜库存 货柜订单 货柜工单`

// The last two cases show what needs no permission: the goods on sale, the lighting and the change
// of organization. Groups that end up empty leave no separator behind.
test.each<[string, Partial<Situation>, string]>([
  [
    'a merchant at a cabinet with everything',
    { machineType: 1, thermostat: true, lampModeCode: 'LED', hasServiceId: true },
    merchantWith('音量设置 自动停售 拍照设置 温度管理 照明设置 支付宝准入门槛'),
  ],
  ['a speaker, but no service id', { machineType: 3 }, merchantWith('音量设置')],
  ['a cabinet that weighs', { isGravity: true, hasServiceId: true }, merchantWith('自动停售 拍照设置')],
  ['an NFC reader', { isNFC: true, hasServiceId: true }, merchantWith('自动停售 拍照设置')],
  [
    'the top organization',
    { isMerchant: false, isTopLevel: true, hasServiceId: true },
    `${FIRST} | 锁定 恢复售卖 更换组织 | 货柜库存 货柜订单 货柜工单`,
  ],
  [
    'a lower organization at a locked cabinet that is not placed',
    { isMerchant: false, workStatus: 'COMPANY_DISABLE', doorStatus: 'UNDISTRIBUTED' },
    `${FIRST} | 解锁 更换组织 | 货柜库存 货柜订单`,
  ],
  ['a returned door', { isMerchant: false, doorStatus: 'FACTORY' }, `${FIRST} | 锁定 恢复售卖 | 货柜库存 货柜订单`],
  ['a door not loaded', { isMerchant: false, doorStatus: undefined }, `${FIRST} | 锁定 恢复售卖 | 货柜库存 货柜订单`],
  ['a merchant without rights', { may: () => false, machineType: 1, thermostat: true, hasServiceId: true }, '在售商品'],
  [
    'an organization without rights',
    { may: () => false, isMerchant: false, isTopLevel: true, lampModeCode: 'LED' },
    '在售商品 | 照明设置 更换组织',
  ],
])('the grid for %s', (_, changed, expected) => {
  const groups = offeredOperations({ ...merchant, ...changed })
  // Entries are joined by spaces and groups by bars, so a wrong order or group fails as well.
  expect(groups.map((group) => group.map((entry) => entry.text).join(' ')).join(' | ')).toBe(expected)
})
