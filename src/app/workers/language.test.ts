import { expect, onTestFinished, test, vi } from 'vitest';
import { localeService } from '@/platform/locale';
import { startTestStore } from '@/testing/testStore';
import { watchLanguageChanges } from './language';

function setPhoneLanguage(language: string): void {
  vi.stubGlobal('navigator', { language });
  localeService.checkLanguageChange();
}

test("texts from the cloud are loaded again when the phone's language changes", async () => {
  onTestFinished(() => {
    setPhoneLanguage('en-US');
    vi.unstubAllGlobals();
  });
  setPhoneLanguage('en-US');
  const { actions } = startTestStore({ families: [watchLanguageChanges] });
  setPhoneLanguage('fr-CA');
  await vi.waitFor(() =>
    expect(actions.map(({ type }) => type)).toEqual([
      'DEVICE_LOAD_CATEGORIES_WITH_TYPES',
      'DEVICE_LOAD_CATEGORIES',
      'DEVICE_LOAD_MODELS',
      'DEVICE_LOAD_NOTIFICATION_CATEGORIES',
      'HANDLE_USER_CLIENTS',
    ]),
  );
  setPhoneLanguage('fr-CA');
  expect(actions).toHaveLength(5);
});
