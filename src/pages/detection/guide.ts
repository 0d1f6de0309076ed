/*
 * Opens the troubleshooting address from the settings under a fixed title.
 */
import { settings } from '@/settings'
import { openAddress } from '@/stack'

export const openGuide = () => openAddress(settings.troubleshootingUrl, '常见问题')
