/*
 * Changes a cooker's favourites in a simulated home and compares the outcome with the names that
 * the app holds afterwards. The tested steps build on each other, since they share one cooker and
 * its list, so their order matters.
 */
import { expect, test, vi } from 'vitest';
import { FAVORITES_LIMIT } from '@/base/catalogue/cookerCodes';
import type { CookerFavoritesChange } from '@/state/device/actions';
import { startHomeSimulation } from '@/testing/soak/homeSimulation';
import { changeCookerFavorites } from './changeCookerFavorites';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

test("after each change the app knows a cooker's favourites, even if the change failed", async () => {
  const { cookers, getState, pass } = await startHomeSimulation(() => 0.5);
  const [cooker] = cookers;
  if (!cooker) throw new Error('There is no cooker');
  await pass(5);
  const getFavoriteNames = () =>
    getState().Device.uniqueDevices[cooker.id]?.favorites?.map(({ name }) => name);
  async function change(changes: CookerFavoritesChange) {
    // The promise is kept while pass lets the simulation go on, and its result is handed back only
    // then.
    const outcome = changeCookerFavorites(cooker?.id ?? '', changes);
    await pass(30);
    return outcome;
  }
  // The name defaults to the id, so saving 'stew' twice with different names replaces one entry
  // and doesn't add a second.
  const saveFavorite = (id: string, name = id) => change({ store: [{ id, name }] });

  expect(await saveFavorite('stew')).toBe(true);
  expect(await saveFavorite('stew', 'Winter Stew')).toBe(true);
  expect(getFavoriteNames()).toEqual(['Winter Stew']);

  cooker.nextCommand = 'refused';
  expect(await saveFavorite('stew', 'Summer Stew')).toBe(false);
  cooker.nextCommand = 'ignored';
  expect(await change({ remove: ['stew'] })).toBe(false);
  expect(getFavoriteNames()).toEqual(['Winter Stew']);
  // The cooker makes the change, but its response comes too late. The change still counts as successful.
  cooker.nextCommand = 'late';
  expect(await saveFavorite('stew', 'Autumn Stew')).toBe(true);

  // Together with 'stew' these fill the list exactly to the limit, so 'soup' is one too many and
  // must be refused.
  const others = Array.from({ length: FAVORITES_LIMIT - 1 }, (_, index) => ({ id: `${index}` }));
  expect(await change({ store: others })).toBe(true);
  expect(await saveFavorite('soup')).toBe(false);
  expect(getFavoriteNames()).toHaveLength(FAVORITES_LIMIT);
  expect(await change({ remove: ['stew'] })).toBe(true);
  expect(getFavoriteNames()).not.toContain('Autumn Stew');

  // Removing 'stew' has made room, so this time 'soup' can only fail because the cooker is
  // unplugged.
  cooker.setConnectivity({ isPluggedIn: false });
  expect(await saveFavorite('soup')).toBe(false);
});
