import { availableParallelism } from 'node:os';
import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { appModuleSettings, appModuleSettingsInNode } from './scripts/appModuleSettings.ts';
import { findChromium, SHORT_RUN_FLAGS } from './scripts/chromium.ts';
import { LongestFirstSequencer } from './scripts/longestFirstSequencer.ts';
import { nativeLibrariesPlugin, servedLibrariesPlugin } from './scripts/nativeLibrariesPlugin.ts';
import { RetriedTestsReporter } from './scripts/retriedTestsReporter.ts';
import { viewBundlePlugin } from './scripts/viewBundlePlugin.ts';
import { closeCloud, openCloud } from './scripts/viewCloud.ts';
import { awaitFrame } from './scripts/viewFrame.ts';
import { withoutSourceMapsPlugin } from './scripts/withoutSourceMapsPlugin.ts';

/**
 * Options for tests that wait up to `waitMs` for each expected change. A whole test may take longer, because some tests
 * wait many times.
 */
const beReady = (waitMs: number) => ({
  setupFiles: ['src/testing/patience.ts'],
  testTimeout: 300_000,
  hookTimeout: 300_000,
  expect: { poll: { timeout: waitMs } },
  provide: { waitMs },
});
/** Waits are long because a busy machine is slow, and because some sagas retry for a while before they fail. */
const patience = beReady(30_000);
/** Whether this is a full run. If a developer runs only a few views, a shorter wait reports failures sooner. */
const isWhole = !!process.env.CI || process.env.VIEWS === 'bundled';
const viewPatience = isWhole ? patience : beReady(5000);

/**
 * CI retries failed tests, so that a single flaky test doesn't fail the whole run, and lists those that needed it.
 * Developers see each failure.
 */
const retry = process.env.CI ? 2 : 0;
const reporters = process.env.CI ? ['default', new RetriedTestsReporter()] : ['default'];

/** Turns off the browser's code cache. It would never be read, because each page has a new profile. */
const NO_CODE_CACHE = '--v8-cache-options=none';

/** Lets videos play before the user has touched the page, as in the app on phones. */
const AUTOPLAY = '--autoplay-policy=no-user-gesture-required';

/**
 * Number of Vitest workers, the same for all projects. The projects run at the same time. Pages and simulated phones
 * often wait, so more workers than cores keep the machine busy.
 */
const maxWorkers = Math.ceil(1.25 * availableParallelism());

/** Options for tests of the whole app. Each step passes through the app and the simulator, so it may take long. */
const journeys = { retry, testTimeout: 600_000, expect: { poll: { timeout: 60_000 } } };

export default defineConfig({
  test: {
    silent: 'passed-only',
    reporters,
    sequence: { sequencer: LongestFirstSequencer },
    projects: [
      {
        ...appModuleSettingsInNode,
        test: {
          ...patience,
          maxWorkers,
          name: 'logic',
          isolate: false,
          setupFiles: ['src/testing/freshStart.ts', ...patience.setupFiles],
          retry,
          // Vitest reloads inlined libraries for each test file. Firebase needs that because it remembers who is signed
          // in. `react-native-ble-manager` would otherwise import React Native for phones.
          server: { deps: { inline: [/@react-navigation/, /firebase/, /react-native-ble-manager/] } },
          include: ['src/**/*.test.ts', 'simulator/**/*.test.ts', 'scripts/**/*.test.ts'],
        },
      },
      {
        ...appModuleSettings,
        define: { ...appModuleSettings.define, global: 'globalThis' },
        plugins: [
          process.env.VIEWS === 'bundled' ? viewBundlePlugin() : servedLibrariesPlugin,
          nativeLibrariesPlugin(),
          withoutSourceMapsPlugin,
        ],
        test: {
          ...viewPatience,
          maxWorkers,
          name: 'views',
          setupFiles: [...viewPatience.setupFiles, 'src/testing/ownStorage.ts', 'src/testing/knownFrame.ts'],
          retry,
          include: ['src/**/*.view.test.tsx'],
          env: { PICTURES: process.env.PICTURES, PAGES: process.env.PAGES },
          browser: {
            enabled: true,
            commands: { awaitFrame, openCloud, closeCloud },
            headless: true,
            // Long timeout for a fresh clone, on which the libraries are bundled first, while other tests start, too.
            connectTimeout: 300_000,
            screenshotFailures: false,
            provider: playwright({
              actionTimeout: 60_000,
              launchOptions: {
                executablePath: findChromium(),
                args: [SHORT_RUN_FLAGS, NO_CODE_CACHE, AUTOPLAY],
              },
            }),
            instances: [{ browser: 'chromium', viewport: { width: 390, height: 844 } }],
          },
        },
      },
      {
        test: {
          ...journeys,
          maxWorkers,
          name: 'journeys',
          isolate: false,
          include: ['journeys/*.journey.ts'],
          globalSetup: 'journeys/setup.ts',
          setupFiles: ['journeys/ready.ts'],
        },
      },
      {
        test: {
          ...journeys,
          maxWorkers,
          name: 'phones',
          include: ['journeys/phones/*.journey.ts'],
          globalSetup: 'journeys/phones/setup.ts',
          setupFiles: ['journeys/phones/ready.ts'],
        },
      },
    ],
  },
});
