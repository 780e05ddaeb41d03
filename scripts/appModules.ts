import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import type { Plugin } from 'vite';
import { forgetfulModules } from './forgetfulModules.ts';

const alias = [
  { find: '@', replacement: fileURLToPath(new URL('../src', import.meta.url)) },
  { find: /^react-native$/, replacement: 'react-native-web' },
];
const extensions = ['.web.tsx', '.web.ts', '.web.js', '.tsx', '.ts', '.mjs', '.js', '.json'];

/** How Vite finds the app's modules, with the browser's side of everything that has one. */
export const appModules = {
  define: {
    __DEV__: 'true',
    'process.env.EXPO_OS': '"web"',
    // Nothing listens there: a test that wants a simulator starts its own, and never meets the one that somebody runs.
    'process.env.EXPO_PUBLIC_SIMULATOR_URL': '"http://localhost:1"',
  },
  resolve: { alias, extensions },
  // Pictures keep their addresses, as in the app; small ones would become texts.
  build: { assetsInlineLimit: 0 },
};

/** Expo's packages come without the files that their source maps name, and Vite would complain of each. */
const withoutLostSources: Plugin = {
  name: 'without-lost-sources',
  load: {
    filter: { id: /\/node_modules\/expo-[^?]+\.js$/ },
    handler: (id) => ({
      code: readFileSync(id, 'utf8').replace(/^\/\/# sourceMappingURL=.*/m, ''),
      map: null,
    }),
  },
};

/** The same in Node. */
export const appModulesInNode = {
  ...appModules,
  plugins: [withoutLostSources, forgetfulModules],
  resolve: {
    extensions,
    // The whole package starts the bundler's runtime, which Node doesn't have.
    alias: [...alias, { find: /^expo$/, replacement: 'expo-modules-core' }],
  },
  ssr: { noExternal: [/^react-native/, /^expo/, /^@react-native/, /^@expo/] },
};
