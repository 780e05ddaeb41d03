import { globSync, readFileSync } from 'node:fs';
import { relative, resolve } from 'node:path';
import { build, minifySync, type Plugin, type Rolldown } from 'vite';
import { appModules } from './appModules.ts';
import { inOneByte } from './inOneByte.ts';
import { nativeLibraries } from './nativeLibraries.ts';
import { replacedModules } from './replacedModules.ts';
import { withSlashes } from './slashes.ts';

/** How the server names what is made here, and where pages find it. */
const PREFIX = 'views:';
const FOLDER = `/@id/${PREFIX}`;

/** What belongs to the page that runs the tests, and must not be there twice. */
const RUNNER = ['vitest', 'vitest/browser'];

/** Large, and loaded by few when they need it. */
const LATE = /pictures\/animations\/|node_modules\/(html2canvas-pro|@?firebase|@sentry|hyphen|lottie-web)\//;

/**
 * Of the app as it is written. A page has the parts compiled once for all files that it tests. It wouldn't keep one that
 * comes out with more than three million letters.
 */
const PART_SIZE = 3_500_000;

/** Files stay where they are, as when each module is served alone. */
const addresses: Plugin = {
  name: 'addresses',
  enforce: 'pre',
  load(id) {
    const [path = ''] = id.split('?');
    if (/\.(svg|png|mp4|woff2)$/.test(path))
      return `export default ${JSON.stringify(`/${withSlashes(relative(process.cwd(), path))}`)}`;
  },
};

/** Sets up what other modules find, and says that it doesn't. */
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
    ...appModules,
    configFile: false,
    mode: 'test',
    logLevel: 'error',
    define: { ...appModules.define, global: 'globalThis', 'process.env.NODE_ENV': '"test"' },
    plugins: [replacedModules, addresses, nativeLibraries(), phoneModules],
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
          // Each page runs only the modules that it asks for.
          strictExecutionOrder: true,
          paths: Object.fromEntries(RUNNER.map((name) => [name, FOLDER + name])),
          codeSplitting: {
            groups: [{ name: 'app', test: (id) => !isTest(id) && !LATE.test(id), maxSize: PART_SIZE }],
          },
        },
      },
    },
  })) as Rolldown.RolldownOutput;
  return output.filter((part) => part.type === 'chunk');
}

/**
 * For a run of all tests: pages load the app in a few pieces, which takes a third less of the machine than some thousand modules for
 * each file. So none can replace a module. Where somebody works on a few files, pages get the modules one by one.
 */
export function viewBundle(): Plugin {
  const tests = new Set(globSync('src/**/*.view.test.tsx').map((path) => withSlashes(resolve(path))));
  const mocking = [...tests].filter((path) => readFileSync(path, 'utf8').includes('vi.mock('));
  if (mocking.length > 0)
    throw new Error(`Views can't replace modules when all are tested: ${mocking.join(', ')}`);
  const views = new Map<string, Rolldown.SourceDescription>();
  const shared = new Map<string, string>();
  let whenReady: Promise<void>;
  const make = async () => {
    for (const { fileName, facadeModuleId, code, map } of await bundle([...tests])) {
      if (facadeModuleId && tests.has(facadeModuleId)) {
        const withImports = code
          .replaceAll(/(?<=\bfrom |\bimport |\bimport\()"\.\//g, `"${PREFIX}assets/`)
          .replaceAll(`"${FOLDER}`, '"');
        // A failure tells its line in the file.
        views.set(facadeModuleId, { code: withImports, map: map && { ...map, sources: [facadeModuleId] } });
      } else {
        const short = minifySync(fileName, code, { compress: false, mangle: false }).code;
        shared.set(FOLDER + fileName, inOneByte(short));
      }
    }
  };
  return {
    name: 'view-bundle',
    enforce: 'pre',
    // Else it would read what pages get as it is.
    config: () => ({ server: { preTransformRequests: false } }),
    configureServer({ config, middlewares }) {
      // Else it would read the whole app in search of its libraries, which are in the bundle.
      Object.assign(config.environments.client?.optimizeDeps ?? {}, { entries: [] });
      whenReady = make();
      // The request that waits for it tells the failure.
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
