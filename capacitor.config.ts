import type { CapacitorConfig } from '@capacitor/cli';

/** The address of `npm start`, to try the app on a phone without the group's servers. */
const standIn = process.env['VENDARO_SERVER'];

const config: CapacitorConfig = {
  appId: 'br.com.borcelo.vendaro',
  appName: 'Vendaro',
  webDir: standIn ? 'dist/browser' : 'dist/release',
  // Otherwise a debug build writes each call of a plugin to the phone's log, with passwords and tokens.
  loggingBehavior: 'none',
  server: {
    errorPath: 'assets/cannot-start.html',
    ...(standIn ? { url: standIn, cleartext: true } : {}),
  },
  // The oldest Chrome that Angular builds for.
  android: { minWebViewVersion: 119 },
  // The push client handles messages, not Capacitor.
  ios: { handleApplicationNotifications: false },
  plugins: {
    // The app takes the splash screen away once there is something to see; the limit is for a start that fails.
    SplashScreen: { launchAutoHide: true, launchShowDuration: 10_000, backgroundColor: '#000000' },
  },
};

export default config;
