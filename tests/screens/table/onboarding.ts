import type { Screens } from '../screen'

export const onboarding = {} satisfies Screens
