/*
 * Checks that `checkFamilies` rejects while the mocked './families' throws, and that `start` is
 * called once when the import works again.
 */
import { expect, test, vi } from 'vitest';
import { checkFamilies, loadFamilies } from './loadFamilies';

const network = vi.hoisted(() => ({ isThere: false }));
vi.mock('./families', () => {
  if (!network.isThere) throw new Error('No network');
  return { families: { someSaga: function* () {} } };
});

test('while the workers can’t be loaded, pages that need them hear so, and they start as soon as they can', async () => {
  vi.useFakeTimers();
  const start = vi.fn();
  loadFamilies(start, () => {});
  // Polled, because the check can only reject after a first load has failed.
  await vi.waitFor(() => expect(checkFamilies()).rejects.toThrow());
  expect(start).not.toHaveBeenCalled();
  network.isThere = true;
  await vi.waitFor(() => expect(start).toHaveBeenCalledOnce());
  await expect(checkFamilies()).resolves.toBeUndefined();
});
