import { defineConfig } from 'vitest/config';
import { appModuleSettingsInNode } from '../appModuleSettings.ts';

/** Runs the measurements with Vitest, because it can load packages that are written for bundlers. */
export default defineConfig({
  ...appModuleSettingsInNode,
  define: { ...appModuleSettingsInNode.define, __DEV__: 'false' },
  test: {
    include: ['scripts/bench/*.measure.ts'],
    testTimeout: 0,
    disableConsoleIntercept: true,
    server: { deps: { inline: [/@react-navigation/] } },
  },
});
