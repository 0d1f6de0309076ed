/*
 * Runs filing and linking through the real handlers and then looks at the records that they
 * changed. Each test signs in for itself, picks a configuration by the start of its name and posts
 * to it. The expected messages also pin the order in which the checks are made.
 */
import { expect, test } from 'vitest'
import type { SubMchInfo } from '../../../src/api/onboarding/payManage'
import { payConfigsHeldBy } from '../../records/payConfigs'
import { signIn } from '../../testing'
import { ownConfigs, SERVICE } from './access'

/**
 * file() sends the stored application again with a change laid over it. Attachments 280 and 281 go
 * along by default, before those that the application already has.
 */
async function applicationOf(name: string) {
  const { who, post } = await signIn('13800000001', 2000)
  const { onboarding } = ownConfigs(who).find(({ payInfoName }) => payInfoName.startsWith(name)) ?? {}
  const { info, attachmentIds = [] } = onboarding?.application ?? {}
  const file = (change: SubMchInfo = {}, subMchAttachment = [280, 281, ...attachmentIds]) =>
    post(`${SERVICE}/createSubMch`, {
      subMchInfo: { ...info, businessAdditionDesc: '无', ...change },
      subMchAttachment,
    })
  return { onboarding, file }
}

// Each change breaks a single rule. City 441900 has no districts in the tree but does have
// streets, so storeDistrictCode is still wanted; bank 1000009612 needs a branch.
test.each<[SubMchInfo, string]>([
  [
    { storeProvinceCode: '440000', storeCityCode: '441900', storeDistrictCode: '' },
    '进件资料不完整：storeDistrictCode',
  ],
  [{ bankName: '1000009612' }, '进件资料不完整：bankBranchName'],
  [{ accountUsageType: 'CORPORATE' }, '开户名称与主体不一致'],
  [{ idHolderType: '2', isAdminCertAlwaysValid: 'YES' }, '缺少附件：AUTHORITY'],
  [{ aliPayAccount: 'used@example.com' }, '支付宝账户已被使用'],
])('with %j nothing is filed', async (change, message) => {
  const { onboarding, file } = await applicationOf('晨光早点')
  expect(await file(change)).toMatchObject({ code: 200, data: false, message })
  expect(onboarding).toMatchObject({ wx: 'FAIL', ali: 'FAIL' })
})

test('only the channel that refused reviews again, and only once', async () => {
  const { onboarding, file } = await applicationOf('晨光食品')
  expect((await file({ aliPayAccount: 'other@example.com' })).message).toBe('已通过审核的结算账户不能修改')
  // The explicit empty list replaces the default, so 280 and 281 are missing too. Both refusals
  // must leave the application open for the next line to succeed.
  expect((await file({}, [])).message).toBe('缺少固定附件')
  expect((await file()).data).toBe(true)
  expect(onboarding).toMatchObject({ wx: 'IN_REVIEW', ali: 'WAIT_SIGN' })
  expect((await file()).message).toBe('进件资料已提交，不能修改')
})

test.each([
  ['a merchant in place of what it held', '13800000001', 2000, '晨光科技', 1],
  ['an organization beside what it holds', '13800000002', 1200, '云栖新零售', 5],
])('a configuration is linked to %s', async (_, mobile, organizationId, name, count) => {
  const { who, post } = await signIn(mobile, organizationId)
  const config = ownConfigs(who).find(({ payInfoName }) => payInfoName.startsWith(name))
  await post(`${SERVICE}/applySubMchPayInfoForOrg/${config?.payInfoId}`)
  const held = payConfigsHeldBy(who.world, organizationId)
  expect(held).toContain(config)
  expect(held).toHaveLength(count)
})
