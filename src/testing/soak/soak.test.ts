import { mkdirSync, writeFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import type { PhoneSystem } from '../phoneBluetooth';
import { soak } from './soak';

vi.mock('mqtt', async (load) => (await import('./mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('./phoneInProcess'));
vi.mock('@/platform/network', () => import('./phoneInProcess'));

const {
  SOAK_SEED: seed = '1',
  SOAK_ROUNDS: rounds = '3',
  SOAK_LOG: logFolder,
  SOAK_PHONE: phone,
} = process.env;

test(`a kitchen in trouble tells the truth afterwards, with seed ${seed}`, { timeout: 0 }, async () => {
  const { log: print } = console;
  const { outcome, logbook } = await soak({
    seed: Number(seed),
    rounds: Number(rounds),
    phone: phone ? (phone as PhoneSystem) : undefined,
    report: logFolder ? print : undefined,
  });
  if (logFolder) {
    mkdirSync(logFolder, { recursive: true });
    writeFileSync(`${logFolder}/${seed}.log`, logbook.read());
    writeFileSync(`${logFolder}/${seed}.json`, JSON.stringify(outcome));
  }
  expect(outcome.complaints).toEqual([]);
});
