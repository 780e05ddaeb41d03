import { expect, onTestFinished, test, vi } from 'vitest';
import { i18n } from '@/i18n/i18n';
import { localeService } from '@/platform/locale';
import { getScaleText } from './presetResults';

function switchLanguage(language: string) {
  vi.stubGlobal('navigator', { language });
  localeService.checkLanguageChange();
  return vi.waitUntil(() => i18n.language === language);
}

test.each([
  ['fr-CA', ['', '0,50\u00a0tasse', '1,00\u00a0tasse', '1,50\u00a0tasse', '2,00\u00a0tasses']],
  ['en', ['', '0.50 cup', '1.00 cup', '1.50 cups', '2.00 cups']],
])('a weight is shown in cups (%s)', async (language, texts) => {
  onTestFinished(async () => {
    await switchLanguage('en');
    vi.unstubAllGlobals();
  });
  await switchLanguage(language);
  expect([0, 120, 240, 360, 480].map(getScaleText)).toEqual(texts);
});
