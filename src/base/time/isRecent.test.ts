import { expect, test } from 'vitest';
import { isRecent } from './isRecent';

test.each([
  ['a moment ago', 900, true],
  ['long ago', 500, false],
  ['never', undefined, false],
  ['in the future, because the clock was set back', 4000, false],
])('whether something is recent that happened %s', (_, at, expected) => {
  expect(isRecent(at, 500, 1000)).toBe(expected);
});
