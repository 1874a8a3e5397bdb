import type { CapacitorConfig } from '@capacitor/cli';

const config: CapacitorConfig = {
  appId: 'br.com.borcelo.vendaro',
  appName: 'Vendaro',
  webDir: 'dist/release',
  plugins: {
    // The app takes the splash screen away itself, once there is something to see.
    SplashScreen: { launchAutoHide: false, backgroundColor: '#000000' },
  },
};

export default config;
