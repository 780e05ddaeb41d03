import { expect, test } from 'vitest';
import { findSlot, getSlots, mergeOrder, moveEntry } from './placing';

test.each([
  [0, 2, 'bca'],
  [2, 0, 'cab'],
  [1, 1, 'abc'],
])('an entry moves from %i to %i', (from, to, expected) => {
  expect(moveEntry(['a', 'b', 'c'], from, to).join('')).toBe(expected);
});

// Heights of three rows. The second one is much higher, like the card of a hub.
const heights = [100, 600, 100];
test.each([
  ['a low row passes a high one after half of its height', 0, [0, 610, 720], [299, 0], [311, 1], [700, 2]],
  ['a high row passes a low one after half of its height', 1, [-110, 0, 110], [50, 1], [60, 2], [-60, 0]],
])('%s', (_, from, slots, ...moves) => {
  expect(getSlots({ heights, gap: 10, from })).toEqual(slots);
  for (const [offset = 0, place] of moves) expect(findSlot(slots, offset)).toBe(place);
});

test('a saved order loses removed entries and gets new ones at its end', () => {
  expect(mergeOrder(['c', 'gone', 'a'], ['a', 'new', 'c'])).toEqual(['c', 'a', 'new']);
});
