import { spawnSync } from 'node:child_process';
import { ensureChromium } from './chromium.ts';

const chromium = ensureChromium();
const choice = process.argv.slice(2);
// Nobody looks at the pictures of a whole run, which take a good part of its time.
const pictures = choice.length > 0 ? {} : { PICTURES: 'none' };
const run = spawnSync(process.execPath, ['node_modules/vitest/vitest.mjs', 'run', ...choice], {
  stdio: 'inherit',
  env: { ...process.env, ...pictures, CHROMIUM_PATH: chromium },
});
process.exitCode = run.status ?? 1;
