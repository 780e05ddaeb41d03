import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { chromium } from 'playwright';

/** The first has no windows to draw, and takes a good part less of the machine. */
const NAMES = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
];

/** Where Macs have them. Nothing there is on the PATH. */
const APPLICATIONS = ['Chromium', 'Google Chrome'].map(
  (name) => `/Applications/${name}.app/Contents/MacOS/${name}`,
);

/**
 * For a browser that is here for a minute: what the engine does to make its program faster never pays off, nor that it reads
 * a program ahead on the side, which most pages find compiled by the one before them.
 */
export const BRIEFLY = '--js-flags=--no-opt,--no-maglev,--no-script-streaming';

/** The Chromium that tests and pictures use: `CHROMIUM_PATH`, an installed one, or the test tool's own. */
export function findChromium(): string | undefined {
  const onPath = (process.env.PATH ?? '')
    .split(delimiter)
    .flatMap((folder: string) => NAMES.map((name) => join(folder, name)));
  return [process.env.CHROMIUM_PATH ?? '', ...onPath, ...APPLICATIONS, chromium.executablePath()].find(
    (path) => path !== '' && existsSync(path),
  );
}

/** Finds Chromium or gets one: Debian's package where `apt-get` may install it, else the test tool's download. */
export function ensureChromium(): string {
  const found = findChromium();
  if (found) return found;
  console.log('No Chromium found, getting one');
  const run = (command: string, ...args: string[]) =>
    spawnSync(command, args, { stdio: 'inherit' }).status === 0;
  const isRoot = process.getuid?.() === 0;
  const hasPackage =
    isRoot &&
    run('apt-get', 'update') &&
    run('apt-get', 'install', '-y', '--no-install-recommends', 'chromium-headless-shell');
  if (!hasPackage) run(process.execPath, 'node_modules/playwright/cli.js', 'install', 'chromium');
  const installed = findChromium();
  if (!installed) throw new Error('No Chromium: install one, or name yours in CHROMIUM_PATH');
  return installed;
}
