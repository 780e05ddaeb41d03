import { spawnSync } from 'node:child_process';
import { ensureChromium } from './chromium.ts';

const chromium = ensureChromium();
const choice = process.argv.slice(2);
// Nobody looks at the pictures of a whole run, and so many views are sooner drawn when the app comes in one piece.
const whole = choice.length > 0 ? {} : { PICTURES: 'none', VIEWS: 'bundled' };
const run = spawnSync(process.execPath, ['node_modules/vitest/vitest.mjs', 'run', ...choice], {
  stdio: 'inherit',
  env: { ...process.env, ...whole, CHROMIUM_PATH: chromium },
});
process.exitCode = run.status ?? 1;
