import { defineConfig } from 'vitest/config';
import { appModulesInNode } from '../appModules.ts';

/** Runs the measurements with Vitest, because it can load packages that are written for bundlers. */
export default defineConfig({
  ...appModulesInNode,
  define: { ...appModulesInNode.define, __DEV__: 'false' },
  test: {
    include: ['scripts/bench/*.measure.ts'],
    testTimeout: 0,
    disableConsoleIntercept: true,
    server: { deps: { inline: [/@react-navigation/] } },
  },
});
