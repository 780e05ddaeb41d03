import { availableParallelism } from 'node:os';
import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { appModules, appModulesInNode } from './scripts/appModules.ts';
import { BRIEFLY, findChromium } from './scripts/chromium.ts';
import { LongestFirst } from './scripts/longestFirst.ts';
import { nativeLibraries, servedLibraries } from './scripts/nativeLibraries.ts';
import { SecondTries } from './scripts/secondTries.ts';
import { viewBundle } from './scripts/viewBundle.ts';
import { closeCloud, openCloud } from './scripts/viewCloud.ts';
import { awaitFrame } from './scripts/viewFrame.ts';
import { withoutSourceMaps } from './scripts/withoutSourceMaps.ts';

/** What never comes ends its wait, so that a test may take long that has many. */
const beReady = (waitMs: number) => ({
  setupFiles: ['src/testing/patience.ts'],
  testTimeout: 300_000,
  hookTimeout: 300_000,
  expect: { poll: { timeout: waitMs } },
  provide: { waitMs },
});
/** A busy machine is slow, not wrong, and some workers try again for a while before they give up. */
const patience = beReady(30_000);
/** Who draws a few views wants to hear soon that one fails. */
const isWhole = !!process.env.CI || process.env.VIEWS === 'bundled';
const viewPatience = isWhole ? patience : beReady(5000);

/** No day's work is lost to one test in CI, which names those that needed it. Whoever works on the app sees each failure. */
const retry = process.env.CI ? 2 : 0;
const reporters = process.env.CI ? ['default', new SecondTries()] : ['default'];

/** Each page has a profile of its own that keeps nothing, so what the engine prepares for the next visit is in vain. */
const NO_CODE_CACHE = '--v8-cache-options=none';

/** As in the app on phones, videos play without anybody having touched the page before. */
const AUTOPLAY = '--autoplay-policy=no-user-gesture-required';

/** All kinds at once. Pages and phones wait much of their time, so more of each keep the machine at work than half of the cores. */
const maxWorkers = Math.ceil(1.25 * availableParallelism());

/** A phone's step goes through the app, its simulator and back. */
const journeys = { retry, testTimeout: 600_000, expect: { poll: { timeout: 60_000 } } };

export default defineConfig({
  test: {
    silent: 'passed-only',
    reporters,
    sequence: { sequencer: LongestFirst },
    projects: [
      {
        ...appModulesInNode,
        test: {
          ...patience,
          maxWorkers,
          name: 'logic',
          isolate: false,
          setupFiles: ['src/testing/freshStart.ts', ...patience.setupFiles],
          retry,
          // The identity provider's library remembers who is signed in, so it begins anew with each file, too. The one for
          // Bluetooth would look for the phones' React Native.
          server: { deps: { inline: [/@react-navigation/, /firebase/, /react-native-ble-manager/] } },
          include: ['src/**/*.test.ts', 'simulator/**/*.test.ts', 'scripts/**/*.test.ts'],
        },
      },
      {
        ...appModules,
        define: { ...appModules.define, global: 'globalThis' },
        plugins: [
          process.env.VIEWS === 'bundled' ? viewBundle() : servedLibraries,
          nativeLibraries(),
          withoutSourceMaps,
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
            // On a fresh clone the libraries are prepared meanwhile, and much else begins.
            connectTimeout: 300_000,
            screenshotFailures: false,
            provider: playwright({
              actionTimeout: 60_000,
              launchOptions: { executablePath: findChromium(), args: [BRIEFLY, NO_CODE_CACHE, AUTOPLAY] },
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
