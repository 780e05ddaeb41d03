import { execFile, spawn } from 'node:child_process';
import { once } from 'node:events';
import { promisify } from 'node:util';
import { ensureChromium } from './chromium.ts';

const VITEST = 'node_modules/vitest/vitest.mjs';

/** Returns what a check reports, or why it couldn't run. Empty if all is well. */
async function runCheck(program: string, ...options: string[]): Promise<string> {
  try {
    await promisify(execFile)(process.execPath, [`node_modules/${program}`, ...options], {
      maxBuffer: Number.POSITIVE_INFINITY,
    });
    return '';
  } catch (error) {
    const { stdout = '', message } = error as Error & { stdout?: string };
    return `\n${message}\n${stdout}`;
  }
}

/**
 * Finds or installs a browser. If that fails, prints only the message that says what to do, below the long report of
 * the download.
 */
function findBrowser(): string {
  try {
    return ensureChromium();
  } catch (error) {
    console.error(`\n${(error as Error).message}`);
    return process.exit(1);
  }
}

const chromium = findBrowser();
const choice = process.argv.slice(2);
// Start the linter, the compiler and the search for unused code at the same time as the tests, which don't use the
// whole machine. Their findings are printed last, so that nobody misses them.
const checks = Promise.all([
  runCheck('@biomejs/biome/bin/biome', 'ci', '.'),
  runCheck('typescript/bin/tsc'),
  runCheck('knip/bin/knip.js', '--production'),
]);
// Settings for a run of all tests: write no pictures, and load the app in a few bundles, which is faster for many
// views.
const whole = choice.length > 0 ? {} : { PICTURES: 'none', VIEWS: 'bundled' };
const tests = spawn(process.execPath, [VITEST, 'run', ...choice], {
  stdio: 'inherit',
  env: { ...process.env, ...whole, CHROMIUM_PATH: chromium },
});
// If a developer interrupts the tests, the checks end too. Don't report that as their failure.
let isInterrupted = false;
process.on('SIGINT', () => {
  isInterrupted = true;
});
const [status] = await once(tests, 'exit');
const faults = (await checks).join('');
if (faults && !isInterrupted) console.error(faults);
process.exitCode = faults ? 1 : (status ?? 1);
