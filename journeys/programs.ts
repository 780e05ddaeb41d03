import { createHash } from 'node:crypto';
import { existsSync, globSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { setTimeout as wait } from 'node:timers/promises';
import { buildApp } from '../scripts/expo.ts';
import { inOneByte } from '../scripts/inOneByte.ts';

/** Those for phones are made together, which share most of the work. */
const PLATFORMS = { web: ['web'], phones: ['android', 'ios'] } as const;

type Program = keyof typeof PLATFORMS;

/** Stands in the programs where a journey puts the address of its own simulator. */
export const SIMULATOR = 'http://simulator.invalid';

const FOLDER = '.cache/journeys';
const folderOf = (program: Program) => `${FOLDER}/${program}`;

/** Comes when the program is there, and says what went wrong if it isn't. */
const outcomeOf = (program: Program) => `${folderOf(program)}.txt`;

/** What the program was last made of. */
const originOf = (program: Program) => `${folderOf(program)}.origin.txt`;

/** All that a program depends on: the app without what tests it, how it is built, the installed packages and the settings. */
function findOrigin(): string {
  const settings = Object.entries(process.env).filter(([name]) => /^(CI|EXPO_.*)$/.test(name));
  const origin = createHash('sha256').update(JSON.stringify(settings.sort()));
  const files = globSync(
    [
      '*.{ts,json,cjs}',
      '.env*',
      '{src,modules}/**/*.*',
      'scripts/{browserChunks,expo,inOneByte,replacedModules,slashes}.ts',
      'journeys/programs.ts',
      'node_modules/.package-lock.json',
    ],
    { exclude: ['vitest.config.ts', 'src/testing/**', 'src/**/*.{test.ts,test.tsx,md}'] },
  );
  for (const file of files.sort()) origin.update(`\n${file}\n`).update(readFileSync(file));
  return origin.digest('hex');
}

/** A phone asks for hundreds of parts in its first seconds. CI's get them, as people do. */
const IN_ONE_PIECE = { EXPO_NO_BUNDLE_SPLITTING: '1' };

/** A developer who sends source maps gets programs with a name, by which crash reports find them. Nothing is sent here. */
const NAMED = { SENTRY_AUTH_TOKEN: 'none' };

/**
 * Each phone reads the whole program anew, and is ready sooner when there is half as much of it, in letters of one byte.
 */
async function shorten(folder: string): Promise<void> {
  // The journeys themselves have no use for it.
  const { minifySync } = await import('vite');
  for (const file of globSync(`${folder}/**/*.js`)) {
    const { code, errors } = minifySync(file, readFileSync(file, 'utf8'));
    if (errors.length > 0) throw new Error(`${file}: ${errors[0]?.message}`);
    writeFileSync(file, inOneByte(code));
  }
}

/**
 * One build serves all journeys, and the next runs, too, until something changes that it is made of. Other tests run meanwhile:
 * only the journeys that need it wait for it.
 */
export function startBuilding(program: Program): void {
  const origin = findOrigin();
  if (existsSync(originOf(program)) && readFileSync(originOf(program), 'utf8') === origin) return;
  rmSync(outcomeOf(program), { force: true });
  rmSync(originOf(program), { force: true });
  mkdirSync(FOLDER, { recursive: true });
  const outputFolder = folderOf(program);
  // CI makes the programs for people first, and most of that is remembered. Elsewhere theirs would take twice the work.
  const isQuick = !process.env.CI || !existsSync('dist');
  const isReadable = isQuick || program !== 'web';
  const make = async () => {
    const env = {
      EXPO_PUBLIC_SIMULATOR_URL: SIMULATOR,
      ...(isQuick && IN_ONE_PIECE),
      ...(program === 'phones' && NAMED),
    };
    await buildApp({ platforms: PLATFORMS[program], outputFolder, env, isReadable, isQuick });
    if (program === 'web' && isReadable) await shorten(outputFolder);
  };
  make()
    .then(() => '', String)
    .then((failure) => {
      if (!failure) writeFileSync(originOf(program), origin);
      writeFileSync(outcomeOf(program), failure);
    });
}

/** The folder of the program, once it is there. */
export async function findProgram(program: Program): Promise<string> {
  while (!existsSync(outcomeOf(program))) await wait(200);
  const failure = readFileSync(outcomeOf(program), 'utf8');
  if (failure) throw new Error(failure);
  return folderOf(program);
}
