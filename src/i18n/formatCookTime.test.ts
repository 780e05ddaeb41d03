import { expect, onTestFinished, test, vi } from 'vitest';
import { formatCookTime } from './formatCookTime';
import { i18n } from './i18n';

test.each([
  [3900, '1 hr 5 min', '1 h 5 min'],
  [7200, '2 hrs', '2 h'],
  [2700, '45 min', '45 min'],
  [undefined, '', ''],
])('%s seconds read "%s", and "%s" in French', (seconds, english, french) => {
  expect(formatCookTime(seconds)).toBe(english);
  const language = vi.spyOn(i18n, 'language', 'get').mockReturnValue('fr-CA');
  onTestFinished(() => language.mockRestore());
  expect(formatCookTime(seconds)).toBe(french);
});
