import { mkdirSync, writeFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import type { PhoneSystem } from '../phoneBluetooth';
import { createDice } from './dice';
import { type Evening, spendEvening } from './evening';
import { openLogbook } from './logbook';
import { soak } from './soak';

vi.mock('mqtt', async (load) => (await import('./mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('./phoneInProcess'));
vi.mock('@/platform/network', () => import('./phoneInProcess'));

const {
  SOAK_SEED: seed = '1',
  SOAK_ROUNDS: rounds = '3',
  SOAK_EVENINGS: eveningCount = '1',
  SOAK_LOG: logFolder,
  SOAK_PHONE: phone,
} = process.env;

function keep(name: string, text: string) {
  if (!logFolder) return;
  mkdirSync(logFolder, { recursive: true });
  writeFileSync(`${logFolder}/${name}`, text);
}

/** Each fourth one is spent on a slow line. */
const SLOW_EVENINGS = 4;

const evenings: Evening[] = [];

test.each(Array.from({ length: Number(eveningCount) }, (_, index) => index + 1))(
  `nobody is alarmed after a good dinner, nor called late: seed ${seed}, evening %i`,
  { timeout: 0 },
  async (number) => {
    const logbook = openLogbook();
    const isSlow = number % SLOW_EVENINGS === 0;
    const evening = await spendEvening(createDice(Number(seed) * 1000 + number), logbook, { isSlow });
    evenings.push(evening);
    keep(`${seed}-evening-${number}.log`, logbook.read());
    expect(evening.complaints).toEqual([]);
  },
);

test(`a kitchen in trouble tells the truth afterwards, with seed ${seed}`, { timeout: 0 }, async () => {
  const { log: print } = console;
  const { outcome, logbook } = await soak({
    seed: Number(seed),
    rounds: Number(rounds),
    phone: phone ? (phone as PhoneSystem) : undefined,
    report: logFolder ? print : undefined,
  });
  keep(`${seed}.log`, logbook.read());
  keep(`${seed}.json`, JSON.stringify({ ...outcome, evenings }));
  expect(outcome.complaints).toEqual([]);
});
