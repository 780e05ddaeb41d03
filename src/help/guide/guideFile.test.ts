/*
 * Checks that file names of guides stay distinct and keep only simple characters.
 */
import { expect, test } from 'vitest';
import { getGuideFileName } from './guideFile';

test('guides with the same name in two folders get different file names', () => {
  const cooker = getGuideFileName('https://files.example/cooker/Guide.v2.pdf?version=1');
  expect(cooker).toMatch(/^Guide-[0-9a-f]{12}\.pdf$/);
  expect(getGuideFileName('https://files.example/oven/Guide.v2.pdf?version=1')).not.toBe(cooker);
  // The percent sign of `%20` becomes a hyphen, hence `user-20guide`.
  expect(getGuideFileName('https://files.example/user%20guide.pdf')).toMatch(/^user-20guide-\w+\.pdf$/);
});
