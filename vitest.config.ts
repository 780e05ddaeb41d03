import { fileURLToPath } from 'node:url';
import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { findChromium } from './scripts/chromium.ts';
import { nativeLibraries } from './scripts/nativeLibraries.ts';

const source = fileURLToPath(new URL('./src', import.meta.url));
const extensions = ['.web.tsx', '.web.ts', '.web.js', '.tsx', '.ts', '.mjs', '.js', '.json'];
const define = { __DEV__: 'true', 'process.env.EXPO_OS': '"web"' };
// Pictures keep their addresses, as in the app; small ones would become texts.
const build = { assetsInlineLimit: 0 };

export default defineConfig({
  test: {
    silent: 'passed-only',
    projects: [
      {
        define,
        build,
        resolve: {
          extensions,
          alias: [
            { find: '@', replacement: source },
            { find: /^react-native$/, replacement: 'react-native-web' },
            // The whole package starts the bundler's runtime, which Node doesn't have.
            { find: /^expo$/, replacement: 'expo-modules-core' },
          ],
        },
        ssr: { noExternal: [/^react-native/, /^expo/, /^@react-native/, /^@expo/] },
        test: {
          name: 'logic',
          server: { deps: { inline: [/@react-navigation/] } },
          include: ['src/**/*.test.ts', 'simulator/**/*.test.ts', 'scripts/**/*.test.ts'],
        },
      },
      {
        define: { ...define, global: 'globalThis' },
        build,
        plugins: [nativeLibraries()],
        resolve: {
          extensions,
          alias: [
            { find: '@', replacement: source },
            { find: /^react-native$/, replacement: 'react-native-web' },
          ],
        },
        test: {
          name: 'views',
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
          include: ['journeys/**/*.journey.ts'],
          globalSetup: 'journeys/setup.ts',
          testTimeout: 60_000,
          fileParallelism: false,
        },
      },
    ],
  },
});
