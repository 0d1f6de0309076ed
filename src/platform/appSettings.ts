import { isPhone } from './device'

/** Opens the app's page in the system's settings, where its permissions are. A browser has none. */
export async function openAppSettings() {
  if (!isPhone) return
  const { AndroidSettings, IOSSettings, NativeSettings } = await import('capacitor-native-settings')
  await NativeSettings.open({ optionAndroid: AndroidSettings.ApplicationDetails, optionIOS: IOSSettings.App })
}
