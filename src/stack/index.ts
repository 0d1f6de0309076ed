export { openActivity, openAddress, outsideButton, webAddress } from './addresses'
export { pressBack } from './backKey'
export { useDialogs } from './dialogs'
export * from './hooks'
export { preloadPage } from './loading'
export {
  closeBetween,
  closeOverlay,
  openOverlay,
  openPage,
  pickFrom,
  relaunch,
  relaunchBeneath,
  switchTab,
} from './moves'
export { toOrderDetail, toOrdersTab, toOrgManagement } from './navigateUtil'
export { outdateTab, topPage } from './pages'
export { usePolling } from './polling'
export { usePage } from './usePage'
