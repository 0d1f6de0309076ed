import { verify } from 'hono/jwt'
import { expect, onTestFinished, test, vi } from 'vitest'
import { chatAddress } from './chatAddress'

const chat = {
  chatUrl: 'https://chat.example/session?lang=zh',
  chatChannelCode: 'ab12',
  chatSigningKey: 'a-key_of-ours',
}

test('the token names user and organization for five minutes', async () => {
  vi.setSystemTime(1_800_000_000_999)
  onTestFinished(() => void vi.useRealTimers())
  const user = { id: 7, nickName: '欧阳𠮷???>>>', mobile: '13800000001', loginCompanyId: 20, loginOrganizationId: 2000 }
  const address = chatAddress(chat, user, { companyId: 20, organizationId: 2000, organizationName: '晨光便利' })
  const { user_jwt = '', ...query } = Object.fromEntries(new URL(address ?? '').searchParams)
  expect(query).toEqual({ lang: 'zh', channelCode: 'ab12' })
  expect(user_jwt).toMatch(/^[\w-]+\.[\w-]+\.[\w-]+$/)
  expect(await verify(user_jwt, chat.chatSigningKey, 'HS256')).toEqual({
    user: { id: 7, name: user.nickName },
    company: { id: 2000, name: '晨光便利' },
    extension: { 手机号: '13800000001', 来源: 'Saas-App' },
    exp: 1_800_000_300,
  })
})

test('without a key there is no chat', () => expect(chatAddress({ ...chat, chatSigningKey: '' })).toBeUndefined())
