import { spawnSync } from 'node:child_process';
import { parseArgs } from 'node:util';

const LOG_FOLDER = '.cache/soak';

const { seed, rounds } = parseArgs({
  options: {
    seed: { type: 'string', default: String(Math.floor(Math.random() * 1_000_000)) },
    rounds: { type: 'string', default: '200' },
  },
}).values;

console.log(`npm run soak -- --seed ${seed} --rounds ${rounds}\nThe log: ${LOG_FOLDER}/${seed}.log`);
const vitest = ['node_modules/vitest/vitest.mjs', 'run', '--project', 'logic', '--silent=false'];
const run = spawnSync(process.execPath, [...vitest, 'src/testing/soak'], {
  stdio: 'inherit',
  env: { ...process.env, SOAK_SEED: seed, SOAK_ROUNDS: rounds, SOAK_LOG: LOG_FOLDER },
});
process.exitCode = run.status ?? 1;
