import type { Numeric } from '../../src/utils/records'
import { Refusal } from '../refusal'
import { perWorld } from '../world'
import type { Caller } from './accounts'
import type { Door } from './cabinets'
import { type Offer, onShelf } from './shelfRules'

/** A named set of goods that is put into doors. */
export interface Template {
  templateId: number
  organizationId: number
  templateName: string
  remark: string
  createTime: number
  /** Raised by each save of its goods. */
  version: number
  /** In percent. */
  stockThreshold: number
  goods: Offer[]
}

/** Change them in place. */
export const templatesOf = perWorld('templates', (): Template[] => [])

export function templateOf({ world, organization }: Caller, templateId: Numeric) {
  const template = templatesOf(world).find(
    (each) => each.templateId === Number(templateId) && each.organizationId === organization.organizationId,
  )
  if (!template) throw new Refusal(400, '商品模版不存在')
  return template
}

/** The template's goods as the door would sell them: one that is on sale keeps what is not to be replaced. */
export const offersOf = (template: Template, door: Door, replaces: { price: boolean; capacity?: boolean }) =>
  template.goods.map((offer): Offer => {
    const present = onShelf(door, offer.goods) ?? offer
    return {
      ...offer,
      price: (replaces.price ? offer : present).price,
      capacity: (replaces.capacity ? offer : present).capacity,
    }
  })
