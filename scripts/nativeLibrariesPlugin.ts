import { createHash } from 'node:crypto';
import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join, relative } from 'node:path';
import { transformAsync } from '@babel/core';
import type { Plugin } from 'vite';
import { replacedModulesPlugin } from './replacedModules.ts';
import { withSlashes } from './slashes.ts';

const dependencies = Object.keys(
  JSON.parse(readFileSync(new URL('../package.json', import.meta.url), 'utf8')).dependencies,
);

/** Libraries that views never load, or that exist only on phones or in Node. */
const NOT_IN_VIEWS =
  /^(@expo\/metro-runtime|react-native(-(ble-manager|nitro-modules|mmkv|pdf-renderer|permissions|device-info|webview|share))?|expo-(camera|notifications|apple-authentication|crypto)|@react-native-google-signin\/.*|@sentry\/react-native|@react-native-firebase\/.*|firebase|lottie-(react-native|web)|@fontsource\/.*|@expo-google-fonts\/.*)$/;

const SUBPATHS = [
  '@apollo/client/errors',
  '@apollo/client/link/context',
  '@apollo/client/link/error',
  '@apollo/client/link/http',
  '@apollo/client/link/retry',
  '@apollo/client/local-state',
  '@apollo/client/react',
  '@noble/hashes/sha2.js',
  '@noble/hashes/utils.js',
  'react/jsx-runtime',
  'react/jsx-dev-runtime',
  'react-dom/client',
  'react-native-web',
  'redux-saga/effects',
  'firebase/analytics',
  'firebase/app',
  'firebase/auth',
  'firebase/remote-config',
  'lottie-web/build/player/lottie_light',
];

async function compileWorklets(code: string, filename: string) {
  const result = await transformAsync(code, {
    filename,
    babelrc: false,
    configFile: false,
    sourceMaps: true,
    parserOpts: { plugins: ['typescript', 'jsx'] },
    plugins: ['react-native-worklets/plugin'],
  });
  return result?.code ? { code: result.code, map: result.map } : undefined;
}

/**
 * Replaces imports of SVG files with their URLs. As modules, these files would be hundreds more to load before a view's
 * tests start.
 */
function writeAddresses(code: string, filename: string): string {
  const folder = relative(process.cwd(), dirname(filename));
  return code.replace(
    /^import (\w+) from '(\..+\.svg)';$/gm,
    (_, name, path) => `const ${name} = '/${withSlashes(join(folder, path))}';`,
  );
}

const ELEMENTS = new URL('../src/platform/elements/', import.meta.url);
const elements = [...readdirSync(ELEMENTS), '../../testing/PhoneView.tsx'].map((file) =>
  readFileSync(new URL(file, ELEMENTS), 'utf8'),
);

/**
 * Lets Vite serve libraries that are written for Metro: prefers their files for browsers, and accepts JSX in `.js`
 * files.
 */
export const servedLibrariesPlugin: Plugin = {
  // Vite caches the libraries, which contain our own elements, until a plugin's name changes. So the name contains a
  // hash of the elements.
  name: `served-libraries-${createHash('sha1').update(elements.join()).digest('hex')}`,
  config: () => ({
    optimizeDeps: {
      include: [...dependencies.filter((name) => !NOT_IN_VIEWS.test(name)), ...SUBPATHS],
      rolldownOptions: {
        plugins: [replacedModulesPlugin],
        moduleTypes: { '.js': 'jsx', '.ttf': 'dataurl', '.png': 'dataurl' },
        shimMissingExports: true,
        resolve: {
          extensions: ['.web.tsx', '.web.ts', '.web.js', '.web.mjs', '.tsx', '.ts', '.mjs', '.js', '.json'],
        },
      },
    },
  }),
};

/** Compiles the app's worklets, and redirects an import of libraries that are written for Metro. */
export function nativeLibrariesPlugin(): Plugin {
  return {
    name: 'native-libraries',
    enforce: 'pre',
    // Redirects a module that older libraries import, as Metro does.
    config: () => ({
      resolve: { alias: { '@react-native/assets-registry/registry': 'react-native-web/asset-registry' } },
    }),
    async transform(code, id) {
      if (/\/src\/assets\/pictures\/\w+\.ts$/.test(id)) return { code: writeAddresses(code, id), map: null };
      if (id.includes('node_modules') || !/\.tsx?$/.test(id) || !code.includes('react-native-reanimated'))
        return;
      return compileWorklets(code, id);
    },
  };
}
