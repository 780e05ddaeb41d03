/*
 * Checks which nulls are removed from a response, how a shortened list is marked as incomplete,
 * and that a place is reported only once. Reported places are remembered across the tests of this
 * file, so each test that counts reports needs a place of its own.
 */
import { expect, test, vi } from 'vitest';
import { sentryCaptureException } from '@/platform/crashReporting';
import { isCompleteList, removeNulls } from './removeNulls';

vi.mock('@/platform/crashReporting', () => ({ sentryCaptureException: vi.fn() }));

const hub = { name: 'Quill' };

test.each([
  ['records', [null, hub, null], [hub], false],
  ['texts', ['beef', null], ['beef'], false],
  ['nothing', [null], [], false],
  ['numbers, where they are gaps in a graph', [null, 120, null], [null, 120, null], true],
  ['numbers as texts', ['120.5', null], ['120.5', null], true],
  ['lists', [[null, hub], null], [[hub]], false],
  ['complete records', [hub], [hub], true],
])('nulls in a list of %s', (_, list, expected, isComplete) => {
  // The list is changed in place, and the mark belongs to that array object, so `probes` itself
  // must be passed on, not a copy.
  const { probes } = removeNulls({ probes: list }, { source: 'a hub' });
  expect(probes).toEqual(expected);
  expect(isCompleteList(probes)).toBe(isComplete);
});

test('each place with nulls is reported once, without its data', () => {
  vi.mocked(sentryCaptureException).mockClear();
  // Both responses have the same path, which contains neither list positions nor values.
  for (const name of ['Ann', 'Sam']) {
    removeNulls({ likes: [{ name, photos: [null, { name }] }] }, { source: 'Likes' });
  }
  const error = new Error('A list from the cloud contains null instead of a record: Likes.likes.photos');
  expect(sentryCaptureException).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ error }));
});

test('null members are removed on request, except in commands and where null has a meaning', () => {
  // Builds a new recipe for each call, because `removeNulls` changes its argument.
  const recipe = () => ({
    name: null,
    device_used: null,
    steps: [{ title: null, actions: [null, { command: 'cook', probe: null }] }],
  });
  expect(Object.keys(removeNulls(recipe(), { source: 'REST' }))).toContain('name');
  expect(removeNulls(recipe(), { source: 'REST', removesNullMembers: true })).toStrictEqual({
    device_used: null,
    steps: [{ actions: [{ command: 'cook', probe: null }] }],
  });
});
