import { NavigationContainer } from '@react-navigation/native';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { storage } from '@/platform/keyValue';
import { remoteConfigService } from '@/platform/remoteConfig';
import { DialogStage } from '@/testing/DialogStage';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { waitUntil } from '@/testing/waitUntil';
import { MainTabs } from './MainTabs';
import { tabScreens } from './tabTable';

tabScreens.CookControl = () => null;

const announce = (id: string, language: string) => ({
  id,
  translations: { [language]: { title: `About ${id}`, slides: [{ body: `All about ${id}` }] } },
});

afterEach(() => {
  vi.useRealTimers();
  storage.remove('announcements.shown');
});

test('when the tabs appear, one announcement that is due is shown, and the rating waits', async () => {
  remoteConfigService.config = {
    ...remoteConfigService.config,
    announcement_1: announce('probes', 'fr-CA'),
    announcement_2: announce('hubs', 'en'),
    announcement_3: announce('ovens', 'en'),
  };
  const { store, getState } = startTestStore({ state: { Auth: { user: { user_id: 'U1' } } } });
  const isRatingHeld = () => getState().AppRating.shouldIgnoreRating;
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  renderView(
    <DialogStage store={store}>
      <NavigationContainer>
        <MainTabs />
      </NavigationContainer>
    </DialogStage>,
  );
  await waitUntil(isRatingHeld);
  vi.advanceTimersByTime(1999);
  await expect.element(page.getByText('About')).not.toBeInTheDocument();
  vi.advanceTimersByTime(1);
  vi.useRealTimers();
  await expect.element(page.getByText('About hubs', { exact: true })).toBeVisible();
  expect(storage.getString('announcements.shown')).toBeUndefined();

  await page.getByRole('button', { name: 'Close' }).first().click();
  await expect.poll(isRatingHeld).toBe(false);
  expect(storage.getString('announcements.shown')).toBe('{"hubs":true}');
  expect(page.getByText('About').query()).toBeNull();
});
