/*
 * Tests that two people in one organization each get the alarms for their own range and keep
 * separate read marks.
 */
import { expect, test } from 'vitest'
import type { NotifyMessage } from '../../../src/api/messages/message'
import { apiConfig } from '../../../src/utils/apiConfig'
import { addAccount, roleIds } from '../../records/accounts'
import { signIn } from '../../testing'

const { app } = apiConfig

async function alarms({ get, who }: Awaited<ReturnType<typeof signIn>>): Promise<NotifyMessage[]> {
  // The phone must be the signed-in person's own, as the call refuses any other.
  const query = `notifyPushType=BUSINESS_ALARM&notifyReadType=UN_READ&pageSize=99&phone=${who.account.mobile}`
  return (await get(`${app}/notifyApp/findAppNotifyUserPage?${query}`)).data.records
}

test('a colleague gets the alarms of their range, and has read marks of their own', async () => {
  const owner = await signIn('13800000004', 2100)
  const { world, organization } = owner.who
  const range = { type: 'PART_MACHINE' as const, ids: [2100005] }
  addAccount(world, organization, { mobile: '13700000004', nickName: '小周', roleIds: [roleIds.manager], range })
  // Signs in with the owner's logins, because the new account was added to that world.
  const colleague = await signIn('13700000004', 2100, { logins: world.logins })

  // Marks the owner's important alarms alone, so general ones are left unread. The colleague's
  // alarm must still show as unread afterwards.
  await owner.get(`${app}/notifyApp/updateAllRead/ORDER_NOTICE?priority=IMPORTANT_NOTICE`)
  expect(new Set((await alarms(owner)).map((alarm) => alarm.priority))).toEqual(new Set(['GENERAL_NOTICE']))
  expect((await alarms(colleague)).map((alarm) => alarm.title)).toEqual(['货柜断电告警'])
  const owns = async (machineId: number) =>
    (await colleague.get(`${app}/companyMachine/checkMachineOwner?machineId=${machineId}`)).data
  // The first cabinet is in the colleague's range and the second is outside it.
  expect([await owns(2100005), await owns(2100001)]).toEqual([true, false])
})
