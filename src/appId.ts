/** Names the app in the stores and to the upgrade check. A file of its own, so that the phone tools can read it too. */
export const appId = 'com.quellmark.merchant'
