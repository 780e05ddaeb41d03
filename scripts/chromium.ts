import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { chromium } from 'playwright';

/**
 * Names of Chromium's executable, the preferred one first. The headless shell can't show windows, so it needs
 * noticeably less memory and processor time.
 */
const NAMES = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
];

/** Paths of installed browsers on a Mac, where they aren't on the PATH. */
const APPLICATIONS = ['Chromium', 'Google Chrome'].map(
  (name) => `/Applications/${name}.app/Contents/MacOS/${name}`,
);

/**
 * Flags for a browser that runs for about a minute. They turn off V8's optimising compilers, which wouldn't pay off.
 * They also turn off script streaming, which compiles code while it loads: most pages find their code already compiled
 * by the previous page.
 */
export const SHORT_RUN_FLAGS = '--js-flags=--no-opt,--no-maglev,--no-script-streaming';

/**
 * Returns the path of the Chromium for tests and pictures: `CHROMIUM_PATH`, an installed one, or Playwright's own.
 * Undefined if there is none.
 */
export function findChromium(): string | undefined {
  const onPath = (process.env.PATH ?? '')
    .split(delimiter)
    .flatMap((folder: string) => NAMES.map((name) => join(folder, name)));
  return [process.env.CHROMIUM_PATH ?? '', ...onPath, ...APPLICATIONS, chromium.executablePath()].find(
    (path) => path !== '' && existsSync(path),
  );
}

/**
 * Returns the path of an installed Chromium. If there is none, installs Debian's package if `apt-get` may do so,
 * otherwise Playwright's download.
 */
export function ensureChromium(): string {
  const found = findChromium();
  if (found) return found;
  console.log('No Chromium found, installing one');
  const run = (command: string, ...args: string[]) =>
    spawnSync(command, args, { stdio: 'inherit' }).status === 0;
  const isRoot = process.getuid?.() === 0;
  const hasPackage =
    isRoot &&
    run('apt-get', 'update') &&
    run('apt-get', 'install', '-y', '--no-install-recommends', 'chromium-headless-shell');
  if (!hasPackage) run(process.execPath, 'node_modules/playwright/cli.js', 'install', 'chromium');
  const installed = findChromium();
  if (!installed) throw new Error('No Chromium found. Install one, or set CHROMIUM_PATH to its path');
  return installed;
}
