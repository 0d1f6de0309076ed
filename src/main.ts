import { currentEntry } from './platform/pageHistory'
import { removeOrderConfigInfo } from './utils/storageUtil'
import './platform/standIns'
import './platform/doubleTap'
import './static/common/theme.css'
import './static/common/base.css'
import './static/common/classes.css'
import { createPinia } from 'pinia'
import { createApp, watchSyncEffect } from 'vue'
import App from './App.vue'
import { previewImage } from './components/picture-viewer/previewImage'
import { admit } from './frame/admission'
import { followForeground } from './frame/foreground'
import { loadPageFile } from './frame/pageFiles'
import { $SDK } from './platform/analytics'
import { loadCredentials } from './platform/credentials'
import { hasTouchScreen } from './platform/device'
import { keyValue } from './platform/keyValue'
import { onUncaught, restartApp } from './platform/lifecycle'
import { HOME_PAGE } from './routes'
import { outdateTab, topPage } from './stack'
import { actFor, continueFor, prepareDoubt, senders } from './stack/replies'
import { startStack } from './stack/start'
import { useUserStore } from './store/user'
import { copy, tellUncaught } from './utils/feedback'
import { hasPermission, limitClick } from './utils/permissionUtil'
import { host } from './utils/request/session'
import { getCheckAgreement } from './utils/storageUtil'

const templateHelpers = {
  $hasPermission: hasPermission,
  $limitClick: limitClick,
  $copy: copy,
  $previewImage: previewImage,
}
type TemplateHelpers = typeof templateHelpers
declare module 'vue' {
  interface ComponentCustomProperties extends TemplateHelpers {}
}

async function start() {
  if (!hasTouchScreen) void import('./platform/mouse')
  watchSyncEffect(() => getCheckAgreement() && $SDK.init())

  const app = createApp(App).use(createPinia())
  Object.assign(app.config.globalProperties, templateHelpers)

  // A screen lets a failed call or a cancelled question pass: the user knows already.
  onUncaught(tellUncaught)
  app.config.errorHandler = (error) => tellUncaught(error) || console.error(error)

  host.isTabOnTop = () => !topPage.value || !!topPage.value.route.tab
  host.senders = senders
  host.actFor = actFor
  host.continueFor = continueFor
  host.prepareDoubt = prepareDoubt
  // The home tab counts something of every area.
  host.noteWrite = () => outdateTab(HOME_PAGE)
  host.leaveSession = useUserStore().leaveSession
  // After a login, logout or change of organization there, this tab would mix its old session into the stored one.
  keyValue.onChangeInOtherTab('userInfo', restartApp)

  // A new start opens the orders tab on its first list; a browser's reload keeps the user's place.
  if (!currentEntry()) removeOrderConfigInfo()

  await loadCredentials()
  app.mount('#app')
  await startStack({ load: loadPageFile, admit }).finally(followForeground)
}

void start()
