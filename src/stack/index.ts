export * from './hooks'
export { back, closeOverlay, openOverlay, openPage, pressBack, relaunch, switchTab } from './moves'
export { toOrderDetail } from './navigateUtil'
export { topPage } from './pages'
