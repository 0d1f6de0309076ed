export { openActivity, openAddress, outsideButton, webAddress } from './addresses'
export * from './hooks'
export {
  closeOverlay,
  openOverlay,
  openPage,
  pickFrom,
  preloadPage,
  pressBack,
  relaunch,
  relaunchBeneath,
  switchTab,
} from './moves'
export { toOrderDetail, toOrdersTab, toOrgManagement } from './navigateUtil'
export { outdateTab, topPage } from './pages'
export { usePolling } from './polling'
export { usePage } from './usePage'
