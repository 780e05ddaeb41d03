/*
 * Runs the soak test once per seed, in several processes at a time, and sums up what the runs
 * found. The options become a queue of seeds, from which the workers take the next one whenever
 * they are free. A child process gets its settings through environment variables and leaves its
 * result in a JSON file, which is read when the process has closed. The workers add to shared
 * totals, so the summary and the exit code must wait until all workers are done.
 */
import { spawn } from 'node:child_process';
import { existsSync, readFileSync, rmSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { parseArgs } from 'node:util';
import type { ScenarioResult } from '../src/testing/soak/scenarios.ts';
import type { SoakTestResult } from '../src/testing/soak/soak.ts';

const LOG_FOLDER = '.cache/soak';
const VITEST = 'node_modules/vitest/vitest.mjs';
/**
 * In scenarios without faults, fewer than one in 16 may cause needless messages. This is only checked after at least
 * 320 scenarios.
 */
const ENOUGH_DINNERS = 320;
const MOST_NEEDLESS = 1 / 16;

const { seed, seeds, rounds, evenings, phone, workers } = parseArgs({
  options: {
    seed: { type: 'string', default: String(Math.floor(Math.random() * 1_000_000)) },
    seeds: { type: 'string' },
    rounds: { type: 'string', default: '200' },
    evenings: { type: 'string', default: '4' },
    phone: { type: 'string', default: '' },
    workers: { type: 'string', default: String(availableParallelism()) },
  },
}).values;

for (const [name, value] of Object.entries({ rounds, evenings, workers })) {
  if (!/^\d+$/.test(value)) throw new Error(`--${name} must be a number, not "${value}"`);
}
// Without a worker, no seed would run, no story would be bad, and the exit code would be 0.
if (Number(workers) === 0) throw new Error('--workers must be 1 or more');

if (!['', 'android', 'ios'].includes(phone)) {
  throw new Error(`--phone must be android or ios, not "${phone}"`);
}

/** Reads lists and ranges: "7,20-22" are four seeds. */
function listSeeds(text: string): number[] {
  return text.split(',').flatMap((part) => {
    const [, first, last = first] = /^(\d+)(?:-(\d+))?$/.exec(part.trim()) ?? [];
    // "20-22" gives 22 - 20 + 1 = 3 seeds, and a single "7" gives 1, because `last` defaults to
    // `first`.
    const count = Number(last) - Number(first) + 1;
    // Written as a negation to also catch NaN, which comes from text that doesn't match. A
    // backward range such as "22-20" gives -1.
    if (!(count > 0)) throw new Error(`"${part}" is neither a seed nor a range such as 1-100`);
    return Array.from({ length: count }, (_, index) => Number(first) + index);
  });
}

interface Story {
  seed: number;
  /** What the run has found. Undefined if the run was aborted. */
  outcome?: SoakTestResult & { evenings: ScenarioResult[] };
  output: string;
  minutes: string;
}

function runSeed(seed: number, { isShown }: { isShown: boolean }): Promise<Story> {
  const begin = Date.now();
  const file = `${LOG_FOLDER}/${seed}.json`;
  // Remove the result of an earlier run with this seed. Otherwise an aborted run would seem to
  // have finished with that result.
  rmSync(file, { force: true });
  const run = spawn(
    process.execPath,
    [VITEST, 'run', '--project', 'logic', '--silent=false', 'src/testing/soak/soak.test.ts'],
    {
      env: {
        ...process.env,
        // Give V8's young generation more memory, because most objects of a run are short-lived. That saves a fifth of
        // the time.
        NODE_OPTIONS: `${process.env.NODE_OPTIONS ?? ''} --max-semi-space-size=64`.trim(),
        SOAK_SEED: String(seed),
        SOAK_ROUNDS: rounds,
        SOAK_EVENINGS: evenings,
        SOAK_PHONE: phone,
        SOAK_LOG: LOG_FOLDER,
      },
    },
  );
  let output = '';
  for (const stream of [run.stdout, run.stderr]) {
    stream.setEncoding('utf8').on('data', (text: string) => {
      output += text;
      if (isShown) process.stdout.write(text);
    });
  }
  return new Promise((resolve, reject) => {
    run.on('error', reject);
    // Wait for `close` instead of `exit`, because only then have both streams ended and `output`
    // is complete. The exit code isn't used: a missing result file marks the run as aborted.
    run.on('close', () => {
      const outcome = existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')) : undefined;
      resolve({ seed, outcome, output, minutes: ((Date.now() - begin) / 60_000).toFixed(1) });
    });
  });
}

const listComplaints = ({ complaints, evenings }: NonNullable<Story['outcome']>): string[] => [
  ...complaints,
  ...evenings.flatMap((evening, index) => evening.complaints.map((text) => `Evening ${index + 1}: ${text}`)),
];
const countDinners = (evenings: ScenarioResult[] = []) =>
  evenings.reduce((sum, { dinners }) => sum + dinners, 0);

function printResult({ seed, outcome, minutes }: Story): string {
  if (!outcome) return `Seed ${seed}: aborted after ${minutes} min`;
  const { faults, recipes, evenings } = outcome;
  const { length } = listComplaints(outcome);
  const found = length === 0 ? 'no complaint' : `COMPLAINTS: ${length}`;
  const dinners = countDinners(evenings);
  return `Seed ${seed}: ${found}, ${faults} faults, ${recipes} recipes, ${dinners} dinners without faults, ${minutes} min`;
}

const ofPhone = phone && ` --phone ${phone}`;

/** Describes a failed run. If it was aborted, the last lines of its output say why. */
const explain = ({ seed, outcome, output }: Story) =>
  [
    `\nnpm run soak -- --seed ${seed} --rounds ${rounds} --evenings ${evenings}${ofPhone}    (the logs: ${LOG_FOLDER}/${seed}*.log)`,
    ...((outcome && listComplaints(outcome)) ?? output.trim().split('\n').slice(-20)).map(
      (line) => `  ${line}`,
    ),
  ].join('\n');

const all = listSeeds(seeds ?? seed);
const waiting = [...all];
const bad: Story[] = [];
let dinners = 0;
/** Descriptions of the needless messages that the app has shown in scenarios without faults. */
const needless: string[] = [];

/**
 * Workers share `waiting`. `shift` runs without a pause between reading and removing, so no two
 * workers take the same entry. The comparison with undefined matters, because seed 0 is valid but
 * falsy.
 */
async function work() {
  for (let next = waiting.shift(); next !== undefined; next = waiting.shift()) {
    // Show live output only for a single seed, since the output of parallel runs would mix.
    const story = await runSeed(next, { isShown: all.length === 1 });
    console.log(printResult(story));
    if (!story.outcome || listComplaints(story.outcome).length > 0) bad.push(story);
    dinners += countDinners(story.outcome?.evenings);
    for (const [index, evening] of (story.outcome?.evenings ?? []).entries()) {
      needless.push(...evening.needless.map((text) => `Seed ${next}, evening ${index + 1}: ${text}`));
    }
  }
}

await Promise.all(Array.from({ length: Number(workers) }, work));
console.log(`\n${all.length - bad.length} of ${all.length} seeds without a complaint, ${rounds} rounds each`);
// Runs finish in any order, so sort them by seed.
for (const story of bad.sort((one, other) => one.seed - other.seed)) console.log(explain(story));
console.log(`\nNeedless messages: ${needless.length} in ${dinners} dinners without faults`);
for (const text of needless.sort()) console.log(`  ${text}`);
/**
 * With 320 dinners, 20 needless messages are alarming and 19 aren't. With 319 dinners, no number
 * is.
 */
const isAlarming = dinners >= ENOUGH_DINNERS && needless.length >= dinners * MOST_NEEDLESS;
process.exitCode = bad.length > 0 || isAlarming ? 1 : 0;
