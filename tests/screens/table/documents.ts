/*
 * Two pages that need neither a query nor any steps.
 */
import type { Screens } from '../screen'

export const documents = {
  '/pages/helpArea/helpArea': {},
  '/pages/customerService/index': {},
} satisfies Screens
