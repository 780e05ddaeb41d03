/*
 * Checks how nulls are taken out of answers, which lists count as whole afterwards, and what is
 * reported. The module remembers reported places for as long as it is loaded, so a test that
 * counts reports needs a place that no other test uses.
 */
import { expect, test, vi } from 'vitest';
import { sentryCaptureException } from '@/platform/crashReporting';
import { isWhole, takeOutNulls } from './soundLists';

vi.mock('@/platform/crashReporting', () => ({ sentryCaptureException: vi.fn() }));

const hub = { name: 'Quill' };

// A list with any number in it, also one written as text, is left alone and stays whole. The
// others lose their nulls and are marked as incomplete.
test.each([
  ['records', [null, hub, null], [hub], false],
  ['texts', ['beef', null], ['beef'], false],
  ['nothing', [null], [], false],
  ['numbers, where it is a gap in a graph', [null, 120, null], [null, 120, null], true],
  ['numbers as texts', ['120.5', null], ['120.5', null], true],
  ['lists', [[null, hub], null], [[hub]], false],
  ['sound records', [hub], [hub], true],
])('a null in a list of %s', (_, list, sound, isSound) => {
  const { probes } = takeOutNulls({ probes: list }, { source: 'a hub' });
  expect(probes).toEqual(sound);
  expect(isWhole(probes)).toBe(isSound);
});

test('each place is reported once, without what stands there', () => {
  // The rows above have reported through the same mock, and their calls would be counted here.
  vi.mocked(sentryCaptureException).mockClear();
  for (const name of ['Ann', 'Sam']) {
    takeOutNulls({ likes: [{ name, photos: [null, { name }] }] }, { source: 'Likes' });
  }
  const error = new Error('A list of the cloud has null for a record: Likes.likes.photos');
  expect(sentryCaptureException).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ error }));
});

test('a null member is absent where that is asked for, but not in orders, nor where it tells something', () => {
  // Builds a new recipe for each call, because `takeOutNulls` changes its argument.
  const recipe = () => ({
    name: null,
    device_used: null,
    steps: [{ title: null, actions: [null, { command: 'cook', probe: null }] }],
  });
  expect(Object.keys(takeOutNulls(recipe(), { source: 'REST' }))).toContain('name');
  // `title` goes, but `probe` stays null because it is inside `actions`. The null entry of
  // `actions` itself is still removed.
  expect(takeOutNulls(recipe(), { source: 'REST', hasNoNulls: true })).toStrictEqual({
    device_used: null,
    steps: [{ actions: [{ command: 'cook', probe: null }] }],
  });
});
