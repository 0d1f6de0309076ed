/**
 * Opens the address with Capacitor's Browser plugin, loaded on the first call.
 */
export async function openInSystemBrowser(url: string) {
  const { Browser } = await import('@capacitor/browser')
  await Browser.open({ url })
}
