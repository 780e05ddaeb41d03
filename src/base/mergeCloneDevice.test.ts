import { expect, test } from 'vitest';
import { mergeCloneDevice } from './mergeCloneDevice';

test('groups merge by key, lists replace, empty records clear', () => {
  const merged = mergeCloneDevice({
    prevDevice: {
      state: { target_temp: 300, flip: 1 },
      registered_list: ['a', 'b'],
      manifest: { version: '1' },
      ota_status: null,
    },
    device: { state: { target_temp: 350 }, registered_list: ['a'], manifest: {}, ota_status: 1 },
  });
  expect(merged).toEqual({
    state: { target_temp: 350, flip: 1 },
    registered_list: ['a'],
    manifest: {},
    ota_status: 1,
  });
});

test.each([
  ['an empty text over a group', { a: 1 }, '', {}],
  ['an empty text over null', null, '', {}],
  ['an empty text over a text', 'x', '', ''],
  ['a field without a value over a group', { a: 1 }, undefined, {}],
  ['a field without a value over a number', 5, undefined, 5],
  ['null over a group', { a: 1 }, null, null],
  ['false over a group', { a: 1 }, false, false],
  ['a group over null', null, { a: 1 }, { a: 1 }],
  ['a list over a group', { a: 1 }, ['x'], ['x']],
  ['an empty list over null', null, [], []],
  ['an empty list over a list', ['x'], [], []],
  ['a deep change', { a: { b: 1, c: [1, 2] } }, { a: { c: [] } }, { a: { b: 1, c: [] } }],
])('%s', (_, stored, sent, expected) => {
  const merged = mergeCloneDevice({ prevDevice: { field: stored }, device: { field: sent } });
  expect(merged).toEqual({ field: expected });
});

test('only what changes gets a new identity', () => {
  const prevDevice = { status: { app: 1 }, state: { temp: 1, inner: { x: 1 } }, probes: ['a', 'b'] };
  const stored = structuredClone(prevDevice);

  const merged = mergeCloneDevice({ prevDevice, device: { state: { temp: 2 }, probes: ['a', 'b'] } });
  expect(merged.state).not.toBe(prevDevice.state);
  expect(merged.state.inner).toBe(prevDevice.state.inner);
  expect(merged.status).toBe(prevDevice.status);
  expect(merged.probes).toBe(prevDevice.probes);
  expect(prevDevice).toEqual(stored);
  expect(mergeCloneDevice({ prevDevice, device: stored })).toBe(prevDevice);
});

test('an update can not reach into prototypes', () => {
  const device = JSON.parse(
    '{"state":{"__proto__":{"admin":true}},"constructor":{"prototype":{"admin":true}}}',
  );
  const merged = mergeCloneDevice<Record<string, { admin?: boolean }>>({ prevDevice: { state: {} }, device });
  expect(merged.state?.admin).toBeUndefined();
  expect(Object.keys(merged)).toEqual(['state']);
  expect({}).not.toHaveProperty('admin');
});

test('overwriting merges lists by position and lets nothing empty clear a group', () => {
  const prevDevice = { list: [1, 2, 3], manifest: { version: '1' } };
  const merged = mergeCloneDevice({ prevDevice, device: { list: [9], manifest: {} }, overwrite: true });
  expect(merged).toEqual({ list: [9, 2, 3], manifest: { version: '1' } });
});
