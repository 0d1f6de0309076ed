import type { Tone } from '@/utils/statusTexts'

/** What a list puts into the places of the card. */
export interface CardFace {
  labels: string[]
  tone: Tone
  /** Beside the cabinet. */
  note?: string
  unread?: boolean
  /** An order without goods may still get some. */
  inProgress?: boolean
  hidesCount?: boolean
  /** Beside the goods. */
  goodsTag?: { type: 'warning' | 'danger'; text: string[] }
  /** The bottom line offers "去处理", or has a text or a tag. */
  toHandle?: boolean
  footText?: string
  footTag?: string
}
