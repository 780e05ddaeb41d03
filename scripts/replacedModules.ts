import { fileURLToPath } from 'node:url';
import type { Plugin } from 'vite';
import { withSlashes } from './slashes.ts';

const getPlatformPath = (path: string) => fileURLToPath(new URL(`../src/platform/${path}`, import.meta.url));
const getLibraryPath = (path: string) => fileURLToPath(new URL(`../node_modules/${path}`, import.meta.url));

/** Files that replace library modules in all builds of the app, keyed by the module's path. */
const replacements: Record<string, string | undefined> = {
  // Keep only the English error messages. The library has them in fifty languages, and the app's forms have their own
  // texts.
  'zod/v4/locales/index.js': getLibraryPath('zod/v4/locales/en.js'),
  'react-native-web/dist/modules/useHover/index.js': getPlatformPath('mouse/noHover.ts'),
  'react-native-web/dist/modules/requestIdleCallback/index.js': getPlatformPath(
    'elements/requestIdleCallback.ts',
  ),
  'react-native-web/dist/exports/View/index.js': getPlatformPath('elements/View.tsx'),
  'react-native-web/dist/exports/Pressable/index.js': getPlatformPath('elements/Pressable.tsx'),
  'react-native-web/dist/exports/Text/index.js': getPlatformPath('elements/Text.tsx'),
  'react-native-web/dist/exports/Dimensions/index.js': getPlatformPath('elements/Dimensions.ts'),
};

/** Returns the module that replaces this file. Undefined if it is kept. */
export const findReplacement = (file = '') =>
  replacements[withSlashes(file).split('/node_modules/').at(-1) ?? ''];

const VIEW = getPlatformPath('elements/View.tsx');
const PHONE_VIEW = getPlatformPath('../testing/PhoneView.tsx');

/**
 * Makes the same replacements in Vite, which builds the tests of views. In these tests, `View` also detects what would
 * go wrong on a phone.
 */
export const replacedModulesPlugin: Plugin = {
  name: 'replaced-modules',
  enforce: 'pre',
  async resolveId(id, importer, options) {
    if (!withSlashes(importer ?? '').includes('/node_modules/react-native-web/') || !id.startsWith('.'))
      return;
    const found = await this.resolve(id, importer, { ...options, skipSelf: true });
    const replacement = findReplacement(found?.id.split('?')[0]);
    return replacement && withSlashes(replacement === VIEW ? PHONE_VIEW : replacement);
  },
};
