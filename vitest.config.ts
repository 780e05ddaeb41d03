import { availableParallelism } from 'node:os';
import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { appModules, appModulesInNode } from './scripts/appModules.ts';
import { findChromium } from './scripts/chromium.ts';
import { nativeLibraries } from './scripts/nativeLibraries.ts';

/** A busy machine is slow, not wrong. */
const expectPatiently = { poll: { timeout: 15_000 } };
const patience = {
  setupFiles: ['src/testing/patience.ts'],
  testTimeout: 60_000,
  expect: expectPatiently,
};

/** Much of it runs in browsers or talks to a simulator, and shares the machine with everything else that CI does. */
const retry = process.env.CI ? 2 : 0;

export default defineConfig({
  test: {
    silent: 'passed-only',
    // Many wait more than they work: for a drawer to rise, or an appliance to answer.
    maxWorkers: availableParallelism() + 2,
    projects: [
      {
        ...appModulesInNode,
        test: {
          ...patience,
          name: 'logic',
          retry,
          server: { deps: { inline: [/@react-navigation/] } },
          include: ['src/**/*.test.ts', 'simulator/**/*.test.ts', 'scripts/**/*.test.ts'],
        },
      },
      {
        ...appModules,
        define: { ...appModules.define, global: 'globalThis' },
        plugins: [nativeLibraries()],
        test: {
          ...patience,
          name: 'views',
          setupFiles: [...patience.setupFiles, 'src/testing/ownStorage.ts'],
          retry,
          include: ['src/**/*.view.test.tsx'],
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            provider: playwright({ launchOptions: { executablePath: findChromium() } }),
            instances: [{ browser: 'chromium', viewport: { width: 390, height: 844 } }],
          },
        },
      },
      {
        test: {
          name: 'journeys',
          retry,
          include: ['journeys/**/*.journey.ts'],
          globalSetup: 'journeys/setup.ts',
          testTimeout: 120_000,
          expect: expectPatiently,
        },
      },
    ],
  },
});
