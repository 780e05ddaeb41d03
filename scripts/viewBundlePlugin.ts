import { globSync, readFileSync } from 'node:fs';
import { relative, resolve } from 'node:path';
import { build, minifySync, type Plugin, type Rolldown } from 'vite';
import { appModuleSettings } from './appModuleSettings.ts';
import { escapeNonAscii } from './escapeNonAscii.ts';
import { nativeLibrariesPlugin } from './nativeLibrariesPlugin.ts';
import { replacedModulesPlugin } from './replacedModules.ts';
import { withSlashes } from './slashes.ts';

/** Prefix of the bundled modules' ids in the server, and the folder from which pages load these modules. */
const PREFIX = 'views:';
const FOLDER = `/@id/${PREFIX}`;

/** Modules of the page that runs the tests. They must not be loaded twice. */
const RUNNER = ['vitest', 'vitest/browser'];

/** Large modules that few tests load, and only when needed. */
const RARELY_LOADED =
  /pictures\/animations\/|node_modules\/(html2canvas-pro|@?firebase|@sentry|hyphen|lottie-web)\//;

/**
 * Largest size of a bundle before minification, in characters. Browsers compile a bundle once for all test files of a
 * page, but don't cache the result if the minified bundle is longer than three million characters.
 */
const PART_SIZE = 3_500_000;

/** Replaces imports of files such as pictures with their URLs, as when each module is served alone. */
const addresses: Plugin = {
  name: 'addresses',
  enforce: 'pre',
  load(id) {
    const [path = ''] = id.split('?');
    if (/\.(svg|png|mp4|woff2)$/.test(path))
      return `export default ${JSON.stringify(`/${withSlashes(relative(process.cwd(), path))}`)}`;
  },
};

/**
 * Marks this package as having side effects. It wrongly declares that it has none, although it sets up what other
 * modules need.
 */
const phoneModules: Plugin = {
  name: 'phone-modules',
  transform: {
    filter: { id: /expo-modules-core\/build\/index\.js$/ },
    handler: (code) => ({ code, map: null, moduleSideEffects: true }),
  },
};

const isTest = (id: string) => id.endsWith('.view.test.tsx');

async function bundle(tests: string[]) {
  const { output } = (await build({
    ...appModuleSettings,
    configFile: false,
    mode: 'test',
    logLevel: 'error',
    define: { ...appModuleSettings.define, global: 'globalThis', 'process.env.NODE_ENV': '"test"' },
    plugins: [replacedModulesPlugin, addresses, nativeLibrariesPlugin(), phoneModules],
    build: {
      write: false,
      minify: false,
      target: 'esnext',
      modulePreload: false,
      rolldownOptions: {
        input: tests,
        external: RUNNER,
        preserveEntrySignatures: false,
        moduleTypes: { '.js': 'jsx', '.ttf': 'dataurl' },
        shimMissingExports: true,
        onLog: () => undefined,
        output: {
          sourcemap: 'hidden',
          // Lets each page run only the modules that it imports, although a bundle contains more.
          strictExecutionOrder: true,
          paths: Object.fromEntries(RUNNER.map((name) => [name, FOLDER + name])),
          codeSplitting: {
            groups: [
              { name: 'app', test: (id) => !isTest(id) && !RARELY_LOADED.test(id), maxSize: PART_SIZE },
            ],
          },
        },
      },
    },
  })) as Rolldown.RolldownOutput;
  return output.filter((part) => part.type === 'chunk');
}

/**
 * Bundles the app for a run of all tests. A page then loads a few files instead of thousands of modules for each test
 * file, which saves a third of the processing. Tests can't replace modules in a bundle. If only a few files are tested,
 * pages load single modules.
 */
export function viewBundlePlugin(): Plugin {
  const tests = new Set(globSync('src/**/*.view.test.tsx').map((path) => withSlashes(resolve(path))));
  const mocking = [...tests].filter((path) => readFileSync(path, 'utf8').includes('vi.mock('));
  if (mocking.length > 0)
    throw new Error(`Views can't replace modules when all are tested: ${mocking.join(', ')}`);
  const views = new Map<string, Rolldown.SourceDescription>();
  const shared = new Map<string, string>();
  let whenReady: Promise<void>;
  const bundleViews = async () => {
    for (const { fileName, facadeModuleId, code, map } of await bundle([...tests])) {
      if (facadeModuleId && tests.has(facadeModuleId)) {
        const withImports = code
          .replaceAll(/(?<=\bfrom |\bimport |\bimport\()"\.\//g, `"${PREFIX}assets/`)
          .replaceAll(`"${FOLDER}`, '"');
        // Keep the source map, so that failures show the line in the test's file.
        views.set(facadeModuleId, { code: withImports, map: map && { ...map, sources: [facadeModuleId] } });
      } else {
        const short = minifySync(fileName, code, { compress: false, mangle: false }).code;
        shared.set(FOLDER + fileName, escapeNonAscii(short));
      }
    }
  };
  return {
    name: 'view-bundle',
    enforce: 'pre',
    // Keep Vite from processing the bundles, which pages get unchanged.
    config: () => ({ server: { preTransformRequests: false } }),
    configureServer({ config, middlewares }) {
      // Keep Vite from searching the whole app for libraries, which the bundle already contains.
      Object.assign(config.environments.client?.optimizeDeps ?? {}, { entries: [] });
      whenReady = bundleViews();
      // Ignore a failure here. The request that waits for the bundle reports it.
      whenReady.catch(() => undefined);
      middlewares.use((request, response, next) => {
        const code = shared.get(request.url ?? '');
        if (code === undefined) return next();
        response.setHeader('Content-Type', 'text/javascript');
        response.setHeader('Cache-Control', 'max-age=86400, immutable');
        response.end(code);
      });
    },
    resolveId: (id) => (id.startsWith(PREFIX) ? id : undefined),
    async load(id) {
      if (id.startsWith(PREFIX)) return `export * from '${id.slice(PREFIX.length)}';`;
      if (!tests.has(id)) return;
      await whenReady;
      return views.get(id);
    },
  };
}
