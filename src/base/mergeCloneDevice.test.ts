/*
 * Checks how a partial update is applied to a stored record: which values merge, replace or clear,
 * which objects keep their identity, and which keys are ignored. Except in the last test,
 * `mergeCustomizer` decides first, and the general merge handles what it leaves open.
 */
import { expect, test } from 'vitest';
import { mergeCloneDevice } from './mergeCloneDevice';

test('records merge by key, lists are replaced, and an empty record clears the stored one', () => {
  const merged = mergeCloneDevice({
    prevDevice: {
      state: { target_temp: 300, flip: 1 },
      registered_list: ['a', 'b'],
      manifest: { version: '1' },
      ota_status: null,
    },
    device: { state: { target_temp: 350 }, registered_list: ['a'], manifest: {}, ota_status: 1 },
  });
  // `flip` stays because the update doesn't mention it. The list loses "b", which a merge by
  // position would have kept.
  expect(merged).toEqual({
    state: { target_temp: 350, flip: 1 },
    registered_list: ['a'],
    manifest: {},
    ota_status: 1,
  });
});

test.each([
  ['an empty text clears an object', { a: 1 }, '', {}],
  ['an empty text replaces null with an empty object', null, '', {}],
  ['an empty text replaces a text', 'x', '', ''],
  ['an undefined value clears an object', { a: 1 }, undefined, {}],
  ['an undefined value keeps a number', 5, undefined, 5],
  ['null replaces an object', { a: 1 }, null, null],
  ['false replaces an object', { a: 1 }, false, false],
  ['an object replaces null', null, { a: 1 }, { a: 1 }],
  ['a list replaces an object', { a: 1 }, ['x'], ['x']],
  ['an empty list replaces null', null, [], []],
  ['an empty list replaces a list', ['x'], [], []],
  [
    'a nested change keeps the other fields',
    { a: { b: 1, c: [1, 2] } },
    { a: { c: [] } },
    { a: { b: 1, c: [] } },
  ],
])('%s', (_, stored, sent, expected) => {
  const merged = mergeCloneDevice({ prevDevice: { field: stored }, device: { field: sent } });
  expect(merged).toEqual({ field: expected });
});

test('only changed parts are copied', () => {
  const prevDevice = { status: { app: 1 }, state: { temp: 1, inner: { x: 1 } }, probes: ['a', 'b'] };
  // A separate copy with equal contents. It shows that merging leaves `prevDevice` untouched, and
  // later serves as an update that changes nothing.
  const stored = structuredClone(prevDevice);

  const merged = mergeCloneDevice({ prevDevice, device: { state: { temp: 2 }, probes: ['a', 'b'] } });
  expect(merged.state).not.toBe(prevDevice.state);
  expect(merged.state.inner).toBe(prevDevice.state.inner);
  expect(merged.status).toBe(prevDevice.status);
  // The sent list is a new one with equal items, so the stored list is kept.
  expect(merged.probes).toBe(prevDevice.probes);
  expect(prevDevice).toEqual(stored);
  expect(mergeCloneDevice({ prevDevice, device: stored })).toBe(prevDevice);
});

test('an update can’t change prototypes', () => {
  // `JSON.parse` creates `__proto__` as an ordinary key. In an object literal it would set the
  // prototype instead, and the merge wouldn't meet the key.
  const device = JSON.parse(
    '{"state":{"__proto__":{"admin":true}},"constructor":{"prototype":{"admin":true}}}',
  );
  const merged = mergeCloneDevice<Record<string, { admin?: boolean }>>({ prevDevice: { state: {} }, device });
  expect(merged.state?.admin).toBeUndefined();
  expect(Object.keys(merged)).toEqual(['state']);
  expect({}).not.toHaveProperty('admin');
});

test('with `overwrite`, lists merge by position, and empty values don’t clear a record', () => {
  const prevDevice = { list: [1, 2, 3], manifest: { version: '1' } };
  // Without the rule, 9 replaces only the first item, and an empty record has no keys to merge.
  const merged = mergeCloneDevice({ prevDevice, device: { list: [9], manifest: {} }, overwrite: true });
  expect(merged).toEqual({ list: [9, 2, 3], manifest: { version: '1' } });
});
