/*
 * Checks, without rendering, which category the step's parameters select and which discovered
 * appliances are listed for it.
 */
import { expect, test } from 'vitest';
import type { AdvertisingData } from '@/state/bluetooth/types';
import { getNearbyAppliances, getWantedCategory } from './nearbyAppliances';

// A given category wins over the model, unless it comes from a link and users can't add it.
// 'toString' exists on ordinary objects through their prototype, so its row proves that only own
// keys count.
test.each([
  [{ deviceCategory: '3', model_number: 'TV11' }, '3'],
  [{ model_number: 'TV11-X' }, '4'],
  [{ model_number: 'TV12-9Z-HUB' }, '3'],
  [{ model_number: 'TP21' }, '2'],
  [{ model_number: 'XX21' }, undefined],
  [{ deviceCategory: '1' }, '1'],
  [{ deviceCategory: '1', isLinked: true }, undefined],
  [{ deviceCategory: 'toString', isLinked: true }, undefined],
  [{ deviceCategory: '3', isLinked: true }, '3'],
  [undefined, undefined],
])('the parameters %o select category %s', (params, category) => {
  expect(getWantedCategory(params)).toBe(category);
});

const found = (id: string, name: string, advertisingData: AdvertisingData) => ({ id, name, advertisingData });

test('appliances without a display are only listed if they are close', () => {
  const cooker = { category_id: '2', has_display: true };
  const hub = { category_id: '3', has_display: false };
  const peripherals = {
    c: found('c', 'Beta', { ...cooker, rssiLevel: 'LOW' }),
    b: found('b', 'Alpha', { ...cooker, rssiLevel: 'HIGH' }),
    a: found('a', 'Beta', { ...cooker, rssiLevel: 'MEDIUM' }),
    near: found('near', 'Hub', { ...hub, rssiLevel: 'HIGH' }),
    far: found('far', 'Hub', { ...hub, rssiLevel: 'MEDIUM' }),
    probe: found('probe', 'TV12', { probeInfo: {} }),
  };
  // Cookers are sorted by name and then by ID, whatever their signal: Alpha (b), then the two
  // Betas, a before c. The hub `far` is missing because MEDIUM is enough only for one already
  // listed.
  const idsOf = (category: string) => getNearbyAppliances(peripherals, category).map(({ id }) => id);
  expect(idsOf('2')).toEqual(['b', 'a', 'c']);
  expect(idsOf('3')).toEqual(['near']);
  expect(idsOf('4')).toEqual([]);
});
