import { expect, test } from 'vitest';
import { getImpressionParams, sortNearbyProbes } from './nearbyProbes';

const probe = (address: string, battery_level: number) => ({ address, battery_level });

test('the previously chosen probe comes first, then those that are free and charged', () => {
  const found = [probe('d', 2), probe('c', 90), probe('b', 3), probe('a2', 50), probe('a1', 90)];
  const inUse = ['c', 'd'];
  const order = (initial?: ReturnType<typeof probe>) =>
    sortNearbyProbes(found, { inUse, initial }).map(({ address }) => address);
  expect(order()).toEqual(['a2', 'a1', 'b', 'c', 'd']);
  expect(order(probe('c', 90))).toEqual(['c', 'a2', 'a1', 'b', 'd']);
  expect(order(probe('far', 90))[0]).toBe('far');
});

test.each([
  [
    { probeCount: 2, showEmptyState: true },
    { type: 'probe_list', probe_count: 2 },
  ],
  [{ showEmptyState: true, hasNoRegisteredProbes: true }, { type: 'no_probe_found' }],
  [{ hasNoRegisteredProbes: true }, { type: 'no_registered_probe' }],
  [{}, { type: 'searching_for_probes' }],
])('analytics events name the kind of list that is shown: %j', (seen, extra_attributes) => {
  const nothing = { probeCount: 0, showEmptyState: false, hasNoRegisteredProbes: false };
  expect(getImpressionParams({ ...nothing, ...seen })).toMatchObject({ extra_attributes });
});
