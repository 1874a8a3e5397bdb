import { defineConfig, devices } from '@playwright/test';
import { findChromium } from './scripts/find-chromium.mjs';

const unwantedFeatures = [
  // The web pages of the browser's own address bar. Each test's window would build them, a quarter of a run's work.
  'WebUIOmniboxPopup,WebUIOmniboxAimPopup,WebUIOmniboxFullPopup,InitialWebUI,WebUIReloadButton,PreloadTopChromeWebUI',
  // Features that Playwright turns off by itself. They stand here too, since only the last of two such lists counts.
  'AvoidUnnecessaryBeforeUnloadCheckSync,DestroyProfileOnBrowserClose,HttpsUpgrades,HttpsFirstBalancedModeAutoEnable',
  'LensOverlay,MediaRouter,PaintHolding,ThirdPartyStoragePartitioning,AvoidCorsURLLoaderRestartOnRedirect',
  'OptimizationHints,NetworkTimeServiceQuerying,AimEnabled,PreconnectToSearch',
];

export default defineConfig({
  testMatch: '{e2e,servers}/**/*.spec.ts',
  fullyParallel: true,
  // The share of the cores. A worker's browser is several processes, so not every core gets a worker.
  workers: '75%',
  forbidOnly: !!process.env['CI'],
  retries: process.env['CI'] ? 1 : 0,
  // A retry records a trace, but the test has failed all the same.
  failOnFlakyTests: true,
  reporter: [['list']],
  // A whole road takes half of it where the machine is slow.
  timeout: 60_000,
  expect: { timeout: 10_000 },
  use: {
    ...devices['Pixel 7'],
    viewport: { width: 412, height: 839 },
    locale: 'pt-BR',
    timezoneId: 'America/Fortaleza',
    trace: 'on-first-retry',
    launchOptions: {
      executablePath: findChromium(),
      args: [
        '--disable-quic',
        '--disable-background-networking',
        '--disable-component-update',
        '--disable-sync',
        `--disable-features=${unwantedFeatures.join()}`,
      ],
    },
  },
});
