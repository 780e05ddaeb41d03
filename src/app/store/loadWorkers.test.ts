/*
 * Checks that `ensureWorkersLoaded` rejects while the mocked './families' throws, and that `start`
 * gets the workers after the import succeeds.
 */
import { expect, test, vi } from 'vitest';
import { ensureWorkersLoaded, loadWorkers } from './loadWorkers';

const network = vi.hoisted(() => ({ isThere: false }));
vi.mock('./families', () => {
  if (!network.isThere) throw new Error('No network');
  return { families: { someSaga: function* () {} } };
});

test("if the workers can't be loaded, pages that need them fail, and the workers start once they load", async () => {
  vi.useFakeTimers();
  const start = vi.fn();
  loadWorkers(start, () => {});
  await vi.waitFor(() => expect(ensureWorkersLoaded()).rejects.toThrow());
  expect(start).not.toHaveBeenCalled();
  network.isThere = true;
  // With fake timers, `vi.waitFor` advances the clock between checks, so a retry that waits for a
  // timer can run.
  await vi.waitFor(() => expect(start).toHaveBeenCalledOnce());
  await expect(ensureWorkersLoaded()).resolves.toBeUndefined();
});
