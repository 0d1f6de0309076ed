import { beforeEach, expect, test, vi } from 'vitest'
import { toast } from './feedback'
import { useForm } from './form'
import { matches, maxLength, priceInRange, required, when } from './rules'

vi.mock('./feedback', () => ({ toast: vi.fn() }))
vi.mock('@/platform/sight', () => ({ revealInvalidField: vi.fn() }))
beforeEach(() => void vi.mocked(toast).mockClear())

test('an error shows once its field was changed or left, or the form checked, and goes when mended', () => {
  const form = useForm(
    { name: '', phone: '', roles: [] as number[], count: 0 },
    {
      name: [required('请输入名称')],
      phone: [matches(/^\d{3}$/, '号码不正确')],
      roles: [required('请选择角色')],
      count: [required('请输入数量')],
    },
    { toast: '请输入完整的信息' },
  )
  expect(form.errors).toEqual({})
  form.field('phone')['onUpdate:modelValue']('1')
  form.field('name').onBlur()
  expect(form.errors).toEqual({ name: '请输入名称', phone: '号码不正确' })

  Object.assign(form.values, { name: '  ', phone: '' })
  expect(form.check()).toBe(false)
  expect(form.errors).toEqual({ name: '请输入名称', roles: '请选择角色' })

  form.values.name = '东门'
  form.values.roles.push(1)
  expect([form.errors, form.check()]).toEqual([{}, true])
  expect(toast).toHaveBeenCalledExactlyOnceWith('请输入完整的信息')
})

test.each([
  [{ name: '太长的名', isFixed: true, price: '' }, '请输入价格'],
  [{ name: '太长的名', isFixed: true, price: '5' }, '名称太长'],
  [{ name: '水', isFixed: true, price: '.' }, '商品价格区间为0.01元～9999元'],
  [{ name: '水', isFixed: false, price: '.' }, undefined],
])('of %o the toast says %s', (values, complaint) => {
  const form = useForm(
    values,
    [
      { price: [when(({ isFixed }) => isFixed, required('请输入价格'), priceInRange())] },
      { name: [maxLength(3, '名称太长')] },
    ],
    { toast: true },
  )
  expect(form.check()).toBe(!complaint)
  expect(vi.mocked(toast).mock.calls.flat()).toEqual(complaint ? [complaint] : [])
  expect(form.errors).toEqual({})
})

test('the form works on a copy, and is changed only while it differs from its start', () => {
  const record = { name: '东门', roles: [1] }
  const form = useForm(record, { name: [required('请输入名称')] })
  form.values.roles.push(2)
  expect([form.isChanged, record.roles]).toEqual([true, [1]])
  form.values.roles.pop()
  expect(form.isChanged).toBe(false)

  form.reset({ name: '' })
  expect(form).toMatchObject({ values: { name: '', roles: [1] }, isChanged: false })
  expect(form.errors).toEqual({})
  form.values.name = '西门'
  form.reset()
  expect(form.values.name).toBe('')
})
