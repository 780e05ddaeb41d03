import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import type { Plugin } from 'vite';
import { resettableModulesPlugin } from './resettableModulesPlugin.ts';

const alias = [
  { find: '@', replacement: fileURLToPath(new URL('../src', import.meta.url)) },
  { find: /^react-native$/, replacement: 'react-native-web' },
];
const extensions = ['.web.tsx', '.web.ts', '.web.js', '.tsx', '.ts', '.mjs', '.js', '.json'];

/** Vite settings that resolve the app's modules as for browsers. */
export const appModuleSettings = {
  define: {
    __DEV__: 'true',
    'process.env.EXPO_OS': '"web"',
    // Address at which no simulator runs. Tests start their own simulator, and must never reach the one that a
    // developer is using.
    'process.env.EXPO_PUBLIC_SIMULATOR_URL': '"http://localhost:1"',
  },
  resolve: { alias, extensions },
  // Keeps small pictures as files, as in the app. Vite would inline them.
  build: { assetsInlineLimit: 0 },
};

/**
 * Removes the `sourceMappingURL` comments from Expo's packages. The packages lack the source files, so Vite would warn
 * about each comment.
 */
const removeSourceMapLinks: Plugin = {
  name: 'without-lost-sources',
  load: {
    filter: { id: /\/node_modules\/expo-[^?]+\.js$/ },
    handler: (id) => ({
      code: readFileSync(id, 'utf8').replace(/^\/\/# sourceMappingURL=.*/m, ''),
      map: null,
    }),
  },
};

export const appModuleSettingsInNode = {
  ...appModuleSettings,
  plugins: [removeSourceMapLinks, resettableModulesPlugin],
  resolve: {
    extensions,
    // Replaces `expo` with the part that the app needs. The whole package would start the bundler's runtime, which
    // doesn't exist in Node.
    alias: [...alias, { find: /^expo$/, replacement: 'expo-modules-core' }],
  },
  ssr: { noExternal: [/^react-native/, /^expo/, /^@react-native/, /^@expo/] },
};
