import { fileURLToPath } from 'node:url';
import type { Plugin } from 'vite';
import { withSlashes } from './slashes.ts';

const findOwn = (path: string) => fileURLToPath(new URL(`../src/platform/${path}`, import.meta.url));
const findInLibrary = (path: string) => fileURLToPath(new URL(`../node_modules/${path}`, import.meta.url));

/** Modules of libraries that stand aside for others in every program of the app. */
const replacements: Record<string, string | undefined> = {
  // It brings its messages in fifty languages, and a form has texts of its own.
  'zod/v4/locales/index.js': findInLibrary('zod/v4/locales/en.js'),
  'react-native-web/dist/modules/useHover/index.js': findOwn('mouse/noHover.ts'),
  'react-native-web/dist/modules/requestIdleCallback/index.js': findOwn('elements/requestIdleCallback.ts'),
  'react-native-web/dist/exports/View/index.js': findOwn('elements/View.tsx'),
  'react-native-web/dist/exports/Pressable/index.js': findOwn('elements/Pressable.tsx'),
  'react-native-web/dist/exports/Text/index.js': findOwn('elements/Text.tsx'),
  'react-native-web/dist/exports/Dimensions/index.js': findOwn('elements/Dimensions.ts'),
};

/** What a program gets in place of this file, if anything. */
export const findReplacement = (file = '') =>
  replacements[withSlashes(file).split('/node_modules/').at(-1) ?? ''];

const VIEW = findOwn('elements/View.tsx');
const PHONE_VIEW = findOwn('../testing/PhoneView.tsx');

/** The same for the tests of views, which Vite puts together. There a `View` keeps the rules of phones. */
export const replacedModules: Plugin = {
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
