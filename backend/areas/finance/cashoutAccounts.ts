import { randomUUID } from 'node:crypto'
import { type Context, Hono } from 'hono'
import { html } from 'hono/html'
import { bankName } from '../../../src/api/finance/banks'
import type * as api from '../../../src/api/finance/cashout'
import type { Channel } from '../../../src/api/finance/finance'
import { apiConfig, area, type Caller, caller, done, type Env, localUrl, ok, Refusal, signedIn } from '../../http'
import { orgAccountIdOf } from '../../records/finance'
import { regionPath } from '../../records/regions'
import { textCodes } from '../../textCodes'
import { isMerchant, perWorld } from '../../world'
import { webPage } from '../documents/documents'
import { owner } from './access'
import { postButton } from './alipay'

const { app } = apiConfig

/**
 * One shape for both sorts of account: the fields of a card are optional, because a channel's own
 * account is saved without them.
 */
type Entry = Pick<api.OwnEntry, 'orgAccountType' | 'accountNo' | 'accountName'> &
  Partial<Omit<api.CardEntry, 'cashoutAccountType'>> & { cashoutAccountType: api.CashoutAccountType }

interface Destination extends Entry {
  /**
   * Computed in destination, never drawn at random, so it stays the same when the account is
   * replaced.
   */
  cashoutAccountId: number
  orgAccountId: number
  /** Of the WeChat card, once an offline transfer has gone to it. */
  bankBranchName?: string
}

/**
 * The position of a type is the last digit of an account's id, so a change of order changes the
 * ids.
 */
const TYPES: api.CashoutAccountType[] = ['ALIPAY', 'WECHAT', 'BANK_CARD']
/**
 * The id of an organization that starts without any account.
 */
const WITHOUT_ACCOUNTS = 1220

/**
 * With an orgAccountId of 52, a BANK_CARD (index 2) gets the id 522. A type that is missing from
 * TYPES would have index -1 and end up at 519, among the ids of another account.
 */
function destination(organizationId: number, entry: Entry): Destination {
  const orgAccountId = orgAccountIdOf(organizationId, entry.orgAccountType)
  // The computed ids come after the spread, so they win over ids that an entry from a request may
  // carry.
  return { ...entry, orgAccountId, cashoutAccountId: orgAccountId * 10 + TYPES.indexOf(entry.cashoutAccountType) }
}

/** By id, so there is one of each channel and type. */
const destinationsOf = perWorld('cashoutAccounts', (world) => {
  const seeded = world.organizations.filter(isMerchant).flatMap(({ organizationId, organizationName }) => {
    const card = { cashoutAccountType: 'BANK_CARD', bankReservedPhone: world.mobile } as const
    // The two cards differ in what bankInstName holds: the bank's name under alipay, its code
    // under wxpay. The checks for a new card look it up by channel in the same way.
    const entries: Entry[] = [
      { orgAccountType: 'alipay', cashoutAccountType: 'ALIPAY', accountNo: 'pay@shop.example', accountName: '林晓' },
      {
        orgAccountType: 'wxpay',
        cashoutAccountType: 'WECHAT',
        accountNo: 'oQm5v0XkT8aLw2Zr7cNd4HfB1yUe',
        accountName: '林晓',
      },
      {
        ...card,
        orgAccountType: 'alipay',
        bankCardType: 'PUBLIC',
        bankNo: '313331000014',
        bankInstName: '杭州银行',
        accountNo: '3301040160001234567',
        accountName: `${organizationName}有限公司`,
      },
      {
        ...card,
        orgAccountType: 'wxpay',
        bankCardType: 'PRIVATE',
        bankInstName: '1001',
        accountNo: '6214830000008866',
        accountName: '林晓',
      },
    ]
    const hasNone = world.persona === 'debtor' || organizationId === WITHOUT_ACCOUNTS
    return hasNone ? [] : entries.map((entry) => destination(organizationId, entry))
  })
  return new Map(seeded.map((each) => [each.cashoutAccountId, each]))
})

/**
 * Also the order in which the accounts are listed.
 */
export const CHANNELS: Channel[] = ['alipay', 'wxpay']
export const ownTypeOf = (channel: Channel) => (channel === 'wxpay' ? 'WECHAT' : 'ALIPAY')

/**
 * Hands out the stored objects, not copies: a cash-out writes the name of the branch onto the one
 * it finds here.
 */
export const destinationsAt = ({ world, organization }: Caller, channel: Channel) =>
  [...destinationsOf(world).values()].filter(
    ({ orgAccountId }) => orgAccountId === orgAccountIdOf(organization.organizationId, channel),
  )

/**
 * Finds the channel by computing the caller's id for each one and comparing. An id that fits
 * neither, or is no number, is refused, so a request cannot name an account outside the caller's
 * organization.
 */
export function channelOf({ organization }: Caller, orgAccountId: unknown) {
  const channel = CHANNELS.find((each) => orgAccountIdOf(organization.organizationId, each) === Number(orgAccountId))
  if (!channel) throw new Refusal(400, '资金账户不存在')
  return channel
}

/** The app's field takes four characters. */
const safetyCodes = textCodes('1234')

/** One code allows one change, so call it when nothing else can refuse. */
export function spendSafetyCode(c: Context<Env>, code: unknown) {
  // The check has to come first: it throws on a wrong code, and the one that was sent then remains
  // usable for another try.
  safetyCodes.check(signedIn(c), code)
  safetyCodes.useUp(signedIn(c))
}

/**
 * Builds the branches from the two codes alone, so the same list can be made again later to verify
 * a choice. Region 419001 and bank 1001 give a first branch with the code 100141900100.
 */
export function branchesOf(regionCode?: string, bankCode?: string) {
  // The last step of the region's path is the narrowest one, and its name goes into that of the
  // branch.
  const [region, bank] = [regionPath(regionCode).at(-1), bankName('wxpay', bankCode)]
  if (!region || !bank) throw new Refusal(400, '开户省市或银行不正确')
  return ['分行营业部', '城东支行', '城西支行', '城南支行', '城北支行', '高新支行', '开发区支行', '人民路支行'].map(
    (name, index) => ({
      branchName: `${bank}${region.regionName}${name}`,
      branchCode: `${bankCode}${regionCode}0${index}`,
    }),
  )
}

/**
 * Turns the account of a request into an entry that may be stored, or refuses it. The account must
 * belong to the channel that the request's orgAccountId stands for.
 */
function checked(entry: api.CardEntry | api.OwnEntry | undefined, channel: Channel): Entry {
  if (entry?.orgAccountType !== channel || !entry.accountNo || !entry.accountName)
    throw new Refusal(400, '账户信息不完整')
  const { orgAccountType, cashoutAccountType, accountNo, accountName } = entry
  // For the channel's own account just these four fields are taken over, whatever else was sent.
  if (cashoutAccountType === ownTypeOf(channel)) return { orgAccountType, cashoutAccountType, accountNo, accountName }
  // Catches the other channel's own type as well, such as WECHAT sent for an alipay account.
  if (entry.cashoutAccountType !== 'BANK_CARD') throw new Refusal(400, '账户类型不正确')
  const isPublic = entry.bankCardType === 'PUBLIC'
  if (!/^\d{8,30}$/.test(accountNo)) throw new Refusal(400, '银行卡号不正确')
  // A company's account can be set for alipay alone, and needs a bankNo. The bank must be a known
  // one for such an account and for any wxpay card; a private alipay card passes without that
  // test.
  if (isPublic && (channel === 'wxpay' || !entry.bankNo)) throw new Refusal(400, '对公账户信息不正确')
  if ((isPublic || channel === 'wxpay') && !bankName(channel, entry.bankInstName))
    throw new Refusal(400, '不支持该银行')
  return entry
}

/** The openid of each authorization, by its state; none until it has been granted. */
const authorizations = new Map<string, string | null>()

export const calls = area()
  .get(`${app}/pay/safeVerification/sendSafeVerificationCode`, (c) => {
    const { mobile, userAreaType } = c.req.query()
    // The code goes to the caller's own number and no other.
    if (mobile !== caller(c).account.mobile || userAreaType !== 'CHINA_MAINLAND') throw new Refusal(400, '手机号不正确')
    safetyCodes.send(signedIn(c))
    return done(c)
  })
  .get(`${app}/bankInfo/getBankInfoList`, (c) => {
    caller(c)
    return ok<api.Branch[]>(c, branchesOf(c.req.query('regionCode'), c.req.query('bankCode')))
  })
  .get(`${app}/cashoutAccount/queryByOrganizationId/:organizationId`, (c) => {
    const who = owner(c, c.req.param('organizationId'), 'cash_setting')
    const accounts = CHANNELS.flatMap((channel) => destinationsAt(who, channel))
    return ok<api.CashoutAccount[]>(c, accounts)
  })
  .post(`${app}/cashoutAccount/setCashoutAccount`, async (c) => {
    const { cashoutAccountList, orgAccountId, organizationId, code } = await c.req.json<api.AccountSetting>()
    const who = owner(c, organizationId, 'cash_setting')
    // Only the first account of the list is read. Whatever is wrong with it is refused here,
    // before the code is spent.
    const entry = checked(cashoutAccountList?.[0], channelOf(who, orgAccountId))
    spendSafetyCode(c, code)
    const saved = destination(who.organization.organizationId, entry)
    // The same channel and type give the same id, so this replaces the former account, and a
    // bankBranchName remembered on that one goes with it.
    destinationsOf(who.world).set(saved.cashoutAccountId, saved)
    return c.json({ code: 200, message: 'success' })
  })

  .post(`${app}/cashoutAccount/buildAuthorizationUrl`, async (c) => {
    caller(c, 'cash_setting')
    // The body is plain text, not JSON. Just its form is tested; the outcome is fetched by state.
    if (!/^https:\/\/\S+\/getOpenIdByCode$/.test(await c.req.text())) throw new Refusal(400, '回调地址不正确')
    const state = randomUUID()
    const url = localUrl(c, `/wechat/${state}`)
    // Registered as null before the address is handed out, as the page answers 404 for a state
    // that it does not find.
    authorizations.set(state, null)
    console.info(`In place of scanning with WeChat, open ${url}`)
    return ok<api.Authorization>(c, { url, state })
  })
  .get(`${app}/cashoutAccount/getOpenIdByState/:state`, (c) => {
    caller(c, 'cash_setting')
    // An unknown state and one that is still waiting both give null.
    return ok<string | null>(c, authorizations.get(c.req.param('state')) ?? null)
  })

/** Stands in for WeChat's authorization page. */
export const standIn = new Hono().on(['GET', 'POST'], '/wechat/:state', (c) => {
  const state = c.req.param('state')
  // Tests with has, because the value of a waiting state is null.
  if (!authorizations.has(state)) return c.notFound()
  // A UUID without hyphens has 32 digits, of which 27 are kept, so the openid has 28 characters.
  // It depends on the state alone: posting twice gives the same one.
  if (c.req.method === 'POST') authorizations.set(state, `o${state.replaceAll('-', '').slice(0, 27)}`)
  const openid = authorizations.get(state)
  const body = openid ? html`<p>授权成功，请返回 Quellmark。</p><p>OpenID：${openid}</p>` : postButton('同意授权')
  return c.html(webPage('模拟微信授权', body))
})
