import { mkdirSync, writeFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import type { PhoneSystem } from '../phoneBluetooth';
import { createDice } from './dice';
import { openLogbook } from './logbook';
import { runScenarios, type ScenarioResult } from './scenarios';
import { runSoakTest } from './soak';

vi.mock('mqtt', async (load) => (await import('./mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('./phoneInProcess'));
vi.mock('@/platform/network', () => import('./phoneInProcess'));

const {
  SOAK_SEED: seed = '1',
  SOAK_ROUNDS: rounds = '3',
  SOAK_EVENINGS: runCount = '1',
  SOAK_LOG: logFolder,
  SOAK_PHONE: phone,
} = process.env;

function saveLog(name: string, text: string) {
  if (!logFolder) return;
  mkdirSync(logFolder, { recursive: true });
  writeFileSync(`${logFolder}/${name}`, text);
}

/** Every fourth run has a slow connection. */
const SLOW_RUN_INTERVAL = 4;

const scenarioResults: ScenarioResult[] = [];

test.each(Array.from({ length: Number(runCount) }, (_, index) => index + 1))(
  `nobody is alarmed after a good dinner, nor called late: seed ${seed}, evening %i`,
  { timeout: 0 },
  async (number) => {
    const logbook = openLogbook();
    const isSlow = number % SLOW_RUN_INTERVAL === 0;
    const result = await runScenarios(createDice(Number(seed) * 1000 + number), logbook, { isSlow });
    scenarioResults.push(result);
    saveLog(`${seed}-evening-${number}.log`, logbook.read());
    expect(result.complaints).toEqual([]);
  },
);

test(`a kitchen in trouble tells the truth afterwards, with seed ${seed}`, { timeout: 0 }, async () => {
  const { log: print } = console;
  const { outcome, logbook } = await runSoakTest({
    seed: Number(seed),
    rounds: Number(rounds),
    phone: phone ? (phone as PhoneSystem) : undefined,
    report: logFolder ? print : undefined,
  });
  saveLog(`${seed}.log`, logbook.read());
  saveLog(`${seed}.json`, JSON.stringify({ ...outcome, evenings: scenarioResults }));
  expect(outcome.complaints).toEqual([]);
});
