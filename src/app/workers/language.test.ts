import { expect, onTestFinished, test, vi } from 'vitest';
import { localeService } from '@/platform/locale';
import { startTestStore } from '@/testing/testStore';
import { followLanguage } from './language';

function speak(language: string): void {
  vi.stubGlobal('navigator', { language });
  localeService.checkLanguageChange();
}

test('what the cloud says in words is asked for anew when the phone speaks another language', async () => {
  onTestFinished(() => {
    speak('en-US');
    vi.unstubAllGlobals();
  });
  speak('en-US');
  const { actions } = startTestStore({ families: [followLanguage] });
  speak('fr-CA');
  await vi.waitFor(() =>
    expect(actions.map(({ type }) => type)).toEqual([
      'DEVICE_LOAD_CATEGORIES_WITH_TYPES',
      'DEVICE_LOAD_CATEGORIES',
      'DEVICE_LOAD_MODELS',
      'DEVICE_LOAD_NOTIFICATION_CATEGORIES',
      'HANDLE_USER_CLIENTS',
    ]),
  );
  speak('fr-CA');
  expect(actions).toHaveLength(5);
});
