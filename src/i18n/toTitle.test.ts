import { expect, test, vi } from 'vitest';
import { i18n } from './i18n';
import { toTitle } from './toTitle';

// Languages without texts show the English texts, with English capitals. French outside Canada is one of them.
test.each([
  ['en', 'Cook Finished'],
  ['fr-CA', 'Cook finished'],
  ['fr', 'Cook Finished'],
  ['de', 'Cook Finished'],
])('in the language %s a title reads "%s"', (language, title) => {
  vi.spyOn(i18n, 'language', 'get').mockReturnValue(language);
  expect(toTitle('cook finished')).toBe(title);
});
