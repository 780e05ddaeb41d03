import { createHash } from 'node:crypto';
import { existsSync, globSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { setTimeout as wait } from 'node:timers/promises';
import { escapeNonAscii } from '../scripts/escapeNonAscii.ts';
import { buildApp } from '../scripts/expo.ts';

/** Platforms of each build. Android and iOS are built together because they share most of the work. */
const PLATFORMS = { web: ['web'], phones: ['android', 'ios'] } as const;

type Program = keyof typeof PLATFORMS;

/**
 * Placeholder for the simulator's address in the built programs. Each test file replaces it with the address of its own
 * simulator.
 */
export const SIMULATOR_PLACEHOLDER = 'http://simulator.invalid';

const FOLDER = '.cache/journeys';
const folderOf = (program: Program) => `${FOLDER}/${program}`;

/** File that marks the build as finished. It contains the error, or is empty if the build succeeded. */
const getBuildResultFile = (program: Program) => `${folderOf(program)}.txt`;

/** File with the hash of the sources of the last successful build. */
const getSourceHashFile = (program: Program) => `${folderOf(program)}.origin.txt`;

/**
 * Hash of everything that a build depends on: the app without its tests, the build scripts, the installed packages and
 * the settings.
 */
function hashSources(): string {
  const settings = Object.entries(process.env).filter(([name]) => /^(CI|EXPO_.*)$/.test(name));
  const origin = createHash('sha256').update(JSON.stringify(settings.sort()));
  const files = globSync(
    [
      '*.{ts,json,cjs}',
      '.env*',
      '{src,modules}/**/*.*',
      'scripts/{browserChunks,escapeNonAscii,expo,replacedModules,slashes}.ts',
      'journeys/builds.ts',
      'node_modules/.package-lock.json',
    ],
    { exclude: ['vitest.config.ts', 'src/testing/**', 'src/**/*.{test.ts,test.tsx,md}'] },
  );
  for (const file of files.sort()) origin.update(`\n${file}\n`).update(readFileSync(file));
  return origin.digest('hex');
}

/**
 * Setting that puts each program into one file. Otherwise a phone would load hundreds of files in its first seconds. CI
 * doesn't use this setting: its programs are split like the released app.
 */
const UNSPLIT_BUNDLE = { EXPO_NO_BUNDLE_SPLITTING: '1' };

/**
 * A placeholder for the token that uploads source maps. With a token, the build writes an id into each program, by
 * which crash reports find its source map. Nothing is uploaded here.
 */
const NAMED = { SENTRY_AUTH_TOKEN: 'none' };

/**
 * Minifies the programs and escapes their non-ASCII characters, so that a character takes one byte. Every simulated
 * phone parses the whole program, so this makes phones start faster.
 */
async function shorten(folder: string): Promise<void> {
  // Import Vite only when it is needed, because the tests themselves don't use it.
  const { minifySync } = await import('vite');
  for (const file of globSync(`${folder}/**/*.js`)) {
    const { code, errors } = minifySync(file, readFileSync(file, 'utf8'));
    if (errors.length > 0) throw new Error(`${file}: ${errors[0]?.message}`);
    writeFileSync(file, escapeNonAscii(code));
  }
}

/**
 * Starts a build in the background, unless the sources are the same as in the last one. All tests share the build, and
 * only those that need it wait for it.
 */
export function startBuild(program: Program): void {
  const origin = hashSources();
  if (existsSync(getSourceHashFile(program)) && readFileSync(getSourceHashFile(program), 'utf8') === origin)
    return;
  rmSync(getBuildResultFile(program), { force: true });
  rmSync(getSourceHashFile(program), { force: true });
  mkdirSync(FOLDER, { recursive: true });
  const outputFolder = folderOf(program);
  // Use the released app's settings if CI has already built that app, because most of the work is then cached.
  // Otherwise use the quick settings, which halve the time.
  const isQuick = !process.env.CI || !existsSync('dist');
  const isReadable = isQuick || program !== 'web';
  const buildProgram = async () => {
    const env = {
      EXPO_PUBLIC_SIMULATOR_URL: SIMULATOR_PLACEHOLDER,
      ...(isQuick && UNSPLIT_BUNDLE),
      ...(program === 'phones' && NAMED),
    };
    await buildApp({ platforms: PLATFORMS[program], outputFolder, env, isReadable, isQuick });
    if (program === 'web' && isReadable) await shorten(outputFolder);
  };
  buildProgram()
    .then(() => '', String)
    .then((failure) => {
      if (!failure) writeFileSync(getSourceHashFile(program), origin);
      writeFileSync(getBuildResultFile(program), failure);
    });
}

export async function awaitBuild(program: Program): Promise<string> {
  while (!existsSync(getBuildResultFile(program))) await wait(200);
  const failure = readFileSync(getBuildResultFile(program), 'utf8');
  if (failure) throw new Error(failure);
  return folderOf(program);
}
