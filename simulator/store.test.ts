import { once } from 'node:events';
import { mkdtemp } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { Worker } from 'node:worker_threads';
import { expect, test } from 'vitest';
import { Store } from './store.ts';

/**
 * Program that locks the database for a moment. It runs in its own thread, because the store blocks the main thread
 * while it waits.
 */
const NEIGHBOUR = `
  const { DatabaseSync } = require('node:sqlite');
  const { parentPort, workerData } = require('node:worker_threads');
  const database = new DatabaseSync(workerData);
  database.exec('BEGIN IMMEDIATE');
  parentPort.postMessage('writing');
  setTimeout(() => database.exec('COMMIT'), 100);
`;

test('the store waits while another simulator writes to the same database', async () => {
  const path = join(await mkdtemp(join(tmpdir(), 'simulator-')), 'state.db');
  const store = new Store(path);
  const neighbour = new Worker(NEIGHBOUR, { eval: true, workerData: path });
  await once(neighbour, 'message');
  store.records('foods').put('steak', { isDone: true });
  expect(store.records('foods').get('steak')).toEqual({ isDone: true });
  await once(neighbour, 'exit');
  store.close();
});
