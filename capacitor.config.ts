import { appId } from './src/appId.ts'

// Not typed: the types come with the Capacitor tool, which needs a newer Node than the project does.
export default {
  appId,
  appName: 'Quellmark',
  webDir: 'dist',
  backgroundColor: '#f5f5f5',
  // The container would log each call to a plugin, with the passwords and tokens in it.
  loggingBehavior: 'none',
  // For the web view; `setZoomable` locks every other page.
  zoomEnabled: true,
  plugins: {
    // Calls leave through the container, so no back end has to allow the app's origin.
    CapacitorHttp: { enabled: true },
    // Sets the variables behind --safe-top and --safe-bottom. "LIGHT" means dark icons.
    SystemBars: { insetsHandling: 'css', initialViewportFitValueHint: 'cover', style: 'LIGHT' },
  },
}
