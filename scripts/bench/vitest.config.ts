import { defineConfig } from 'vitest/config';
import { appModulesInNode } from '../appModules.ts';

/** The tests' runner also loads the packages that only bundlers understand. */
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
