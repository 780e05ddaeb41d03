import { execFile, spawn } from 'node:child_process';
import { once } from 'node:events';
import { promisify } from 'node:util';
import { ensureChromium } from './chromium.ts';

const VITEST = 'node_modules/vitest/vitest.mjs';

/** What a check complains of, or that it couldn't run. */
async function findFaults(program: string, ...options: string[]): Promise<string> {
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

/** Below the long report of a failed download, the way out stands alone. */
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
// Beside the tests, which leave the machine some time. What they find comes last, where nobody misses it.
const checks = Promise.all([
  findFaults('@biomejs/biome/bin/biome', 'ci', '.'),
  findFaults('typescript/bin/tsc'),
  findFaults('knip/bin/knip.js', '--production'),
]);
// Nobody looks at the pictures of a whole run, and so many views are sooner drawn when the app comes in a few pieces.
const whole = choice.length > 0 ? {} : { PICTURES: 'none', VIEWS: 'bundled' };
const tests = spawn(process.execPath, [VITEST, 'run', ...choice], {
  stdio: 'inherit',
  env: { ...process.env, ...whole, CHROMIUM_PATH: chromium },
});
// A developer who interrupts the tests sees them end, and no complaint that the checks did, too.
let isInterrupted = false;
process.on('SIGINT', () => {
  isInterrupted = true;
});
const [status] = await once(tests, 'exit');
const faults = (await checks).join('');
if (faults && !isInterrupted) console.error(faults);
process.exitCode = faults ? 1 : (status ?? 1);
