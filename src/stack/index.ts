export * from './hooks'
export { back, openPage, pressBack, relaunch, switchTab } from './moves'
export { toOrderDetail } from './navigateUtil'
export { topPage } from './pages'
