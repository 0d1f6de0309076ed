/*
 * Sends commands to cabinets as a merchant, an organization and a staff member, and checks who is
 * refused with which message and what reaches the log. The cases lean on the seeded cabinets,
 * whose numbers stand for certain states, such as 1211009 for a locked one.
 */
import { expect, test, vi } from 'vitest'
import { apiConfig } from '../../http'
import { signIn } from '../../testing'

/**
 * The merchant and the organization share a mobile number, so only the organization signed in to
 * tells them apart.
 */
const callers = {
  merchant: ['13800000002', 1211],
  organization: ['13800000002', 1200],
  staff: ['13800000003', 2030],
} as const

/**
 * Signs in anew for every command. The default door can be overridden by the body; the open
 * command names its door in doorNumEnum instead.
 */
async function send(who: keyof typeof callers, path: string, body: object) {
  const [mobile, organizationId] = callers[who]
  const { post } = await signIn(mobile, organizationId)
  return post(apiConfig.app + path, { doorNum: 'DEFAULT_DOOR', ...body })
}

const OPEN = '/companyMachine/OpenDoorToLongRange'
const LOCK = '/companyMachine/lockMachineStatus'
const SALE = '/companyMachine/updateMachineSellStatusForChangePid'
const CONFIG = '/companyMachineConfig/setMachineConfig'
const resume = { operaMachineOperaStatus: 'ABLE' }

// Each row passes the checks that come before the one it is meant to meet. Cabinet 1211014, for
// example, isn't on file, but a compulsory resume by a merchant is refused earlier, for not being
// an organization.
test.each<[keyof typeof callers, string, object, string]>([
  ['staff', OPEN, { machineId: 2030001, doorNumEnum: 'DEFAULT_DOOR' }, '没有权限'],
  ['staff', CONFIG, { machineId: 2030001, promptVolume: 0 }, '没有权限'],
  ['merchant', OPEN, { machineId: 1220001, doorNumEnum: 'DEFAULT_DOOR' }, '货柜不存在'],
  ['merchant', OPEN, { machineId: 1211001, doorNumEnum: 'THIRD_DOOR' }, '柜门不存在'],
  ['merchant', LOCK, { machineId: 1211009, operaMachineStatus: 'UNLOCK' }, '仅组织可执行该操作'],
  ['merchant', SALE, { machineId: 1211009, ...resume }, '货柜已锁定，无法操作'],
  ['merchant', SALE, { machineId: 1211014, ...resume, compulsoryRestore: 'YES' }, '仅组织可执行该操作'],
  ['merchant', CONFIG, { machineId: 1211005, unFriendLock: true }, '未开启配置权限'],
  ['organization', SALE, { machineId: 1211001, operaMachineOperaStatus: 'MERCHANT_DISABLE' }, '仅商户可执行该操作'],
  ['organization', LOCK, { machineId: 1211010, operaMachineStatus: 'UNLOCK' }, '货柜已被平台锁定，请联系平台解锁'],
])('%s sending %s %j is refused: %s', async (who, path, body, message) => {
  expect(await send(who, path, body)).toMatchObject({ message })
})

test('the log names the doors that were opened, and none that was refused', async () => {
  // Keeps the log out of the test's output and records its calls.
  const log = vi.spyOn(console, 'info').mockImplementation(() => {})
  // This command is refused, so it must not add an entry; the comparison below allows exactly one,
  // from the second command. The time is matched loosely because it is the current one.
  await send('merchant', OPEN, { machineId: 1211005, doorNumEnum: 'DEFAULT_DOOR' })
  await send('merchant', OPEN, { machineId: 1211001, doorNumEnum: 'RIGHT_DOOR' })
  expect(log.mock.calls).toEqual([[expect.any(String), '周敏', '远程开门', 'QM1211001', 'RIGHT_DOOR']])
})
