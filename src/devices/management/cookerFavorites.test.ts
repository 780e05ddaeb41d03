import { expect, test, vi } from 'vitest';
import { FAVORITES_LIMIT } from '@/base/catalogue/cookerCodes';
import type { FavoritesChange } from '@/state/device/actions';
import { openHome } from '@/testing/soak/home';
import { changeCookerFavorites } from './changeCookerFavorites';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

test('what a cooker keeps is known after each change, also when the cooker refuses, is silent or is full', async () => {
  const { cookers, getState, pass } = await openHome(() => 0.5);
  const [cooker] = cookers;
  if (!cooker) throw new Error('There is no cooker');
  await pass(5);
  const known = () => getState().Device.uniqueDevices[cooker.id]?.favorites?.map(({ name }) => name);
  async function change(wanted: FavoritesChange) {
    const outcome = changeCookerFavorites(cooker?.id ?? '', wanted);
    await pass(30);
    return outcome;
  }
  const keep = (id: string, name = id) => change({ store: [{ id, name }] });

  expect(await keep('stew')).toBe(true);
  expect(await keep('stew', 'Winter Stew')).toBe(true);
  expect(known()).toEqual(['Winter Stew']);

  cooker.nextCommand = 'refused';
  expect(await keep('stew', 'Summer Stew')).toBe(false);
  cooker.nextCommand = 'ignored';
  expect(await change({ remove: ['stew'] })).toBe(false);
  expect(known()).toEqual(['Winter Stew']);
  // Only its word for it comes too late.
  cooker.nextCommand = 'late';
  expect(await keep('stew', 'Autumn Stew')).toBe(true);

  const others = Array.from({ length: FAVORITES_LIMIT - 1 }, (_, index) => ({ id: `${index}` }));
  expect(await change({ store: others })).toBe(true);
  expect(await keep('soup')).toBe(false);
  expect(known()).toHaveLength(FAVORITES_LIMIT);
  expect(await change({ remove: ['stew'] })).toBe(true);
  expect(known()).not.toContain('Autumn Stew');

  cooker.place({ isPluggedIn: false });
  expect(await keep('soup')).toBe(false);
});
