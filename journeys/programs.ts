import { createHash } from 'node:crypto';
import { existsSync, globSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { setTimeout as wait } from 'node:timers/promises';
import { buildApp } from '../scripts/expo.ts';

export type Platform = 'web' | 'android' | 'ios';

/** Stands in the programs where a journey puts the address of its own simulator. */
export const SIMULATOR = 'http://simulator.invalid';

const folderOf = (platform: Platform) => `.cache/journeys/${platform}`;

/** Comes when the program is there, and says what went wrong if it isn't. */
const outcomeOf = (platform: Platform) => `${folderOf(platform)}.txt`;

/** What the program was last made of. */
const originOf = (platform: Platform) => `${folderOf(platform)}.origin.txt`;

/** All that a program depends on: the app without what tests it, how it is built, the installed packages and the settings. */
function findOrigin(): string {
  const settings = Object.entries(process.env).filter(([name]) => /^(CI|EXPO_.*)$/.test(name));
  const origin = createHash('sha256').update(JSON.stringify(settings.sort()));
  const files = globSync(
    [
      '*.{ts,json,cjs}',
      '.env*',
      '{src,modules}/**/*.*',
      'scripts/expo.ts',
      'journeys/programs.ts',
      'node_modules/.package-lock.json',
    ],
    { exclude: ['vitest.config.ts', 'src/testing/**', 'src/**/*.test.{ts,tsx}'] },
  );
  for (const file of files.sort()) origin.update(`\n${file}\n`).update(readFileSync(file));
  return origin.digest('hex');
}

/** Each phone reads the whole program anew, and is ready sooner when there is half as much of it. */
async function shorten(folder: string): Promise<void> {
  // The journeys themselves have no use for it.
  const { minifySync } = await import('vite');
  for (const file of globSync(`${folder}/**/*.js`)) {
    const { code, errors } = minifySync(file, readFileSync(file, 'utf8'));
    if (errors.length > 0) throw new Error(`${file}: ${errors[0]?.message}`);
    writeFileSync(file, code);
  }
}

/**
 * One build serves all journeys, and the next runs, too, until something changes that it is made of. Other tests run meanwhile:
 * nobody waits for it but who needs it.
 */
export function startBuilding(platforms: Platform[]): void {
  const origin = findOrigin();
  const isMade = (platform: Platform) =>
    existsSync(originOf(platform)) && readFileSync(originOf(platform), 'utf8') === origin;
  const due = platforms.filter((platform) => !isMade(platform));
  for (const platform of due) {
    rmSync(outcomeOf(platform), { force: true });
    rmSync(originOf(platform), { force: true });
  }
  const env = { EXPO_PUBLIC_SIMULATOR_URL: SIMULATOR };
  const build = async (platform: Platform) => {
    const outputFolder = folderOf(platform);
    // The bundler takes long to make the browser's program small. In CI that was just done, and is remembered.
    const isReadable = platform !== 'web' || !process.env.CI;
    const make = async () => {
      await buildApp({ platform, outputFolder, env, isReadable });
      if (platform === 'web' && isReadable) await shorten(outputFolder);
    };
    const failure = await make().then(() => '', String);
    if (!failure) writeFileSync(originOf(platform), origin);
    writeFileSync(outcomeOf(platform), failure);
  };
  due.reduce((before, platform) => before.then(() => build(platform)), Promise.resolve());
}

/** The folder of the program, once it is there. */
export async function findProgram(platform: Platform): Promise<string> {
  while (!existsSync(outcomeOf(platform))) await wait(200);
  const failure = readFileSync(outcomeOf(platform), 'utf8');
  if (failure) throw new Error(failure);
  return folderOf(platform);
}
