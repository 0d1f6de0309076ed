import { settings } from '@/settings'
import { getCompanyId, getThemeClass, setThemeClass } from '@/utils/storageUtil'

/** For where a style variable won't do: charts and the status bar. */
export const getThemeColor = () => (getThemeClass() === 'theme-green' ? '#159329' : '#FF6F4F')

export const switchTheme = () =>
  setThemeClass(String(getCompanyId()) === settings.greenThemeCompanyId ? 'theme-green' : 'theme-orange')
