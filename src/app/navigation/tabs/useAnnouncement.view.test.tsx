import { NavigationContainer } from '@react-navigation/native';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { storage } from '@/platform/keyValue';
import { remoteConfigService } from '@/platform/remoteConfig';
import { authActionCreators } from '@/state/auth/actions';
import { closeDialogs, DialogStage, preloadDialogs } from '@/testing/DialogStage';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { waitUntil } from '@/testing/waitUntil';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { MainTabs } from './MainTabs';
import { tabScreens } from './tabTable';

tabScreens.CookControl = () => null;
// Loaded before the tests' patience counts.
await preloadDialogs('AnnouncementModal');

const announce = (id: string, language: string) => ({
  id,
  translations: { [language]: { title: `About ${id}`, slides: [{ body: `All about ${id}` }] } },
});

afterEach(async () => {
  vi.useRealTimers();
  storage.remove('announcements.shown');
  await closeDialogs();
});

async function openTabs() {
  const { store, getState, dispatch } = startTestStore({ state: { Auth: { user: { user_id: 'U1' } } } });
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  renderView(
    <DialogStage store={store}>
      <NavigationContainer>
        <MainTabs />
      </NavigationContainer>
    </DialogStage>,
  );
  const isRatingHeld = () => getState().AppRating.shouldIgnoreRating;
  await waitUntil(isRatingHeld);
  return { isRatingHeld, dispatch };
}

test('when the tabs appear, one announcement that is due is shown, and the rating waits', async () => {
  remoteConfigService.config = {
    ...remoteConfigService.config,
    announcement_1: announce('probes', 'fr-CA'),
    announcement_2: announce('hubs', 'en'),
    announcement_3: announce('ovens', 'en'),
  };
  const { isRatingHeld } = await openTabs();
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

test.each<[string, (app: Awaited<ReturnType<typeof openTabs>>) => void]>([
  ['reads an alert', () => void modalPortal.show('InfoDrawer', { title: 'Your oven has stopped' })],
  ['has signed out', ({ dispatch }) => dispatch(authActionCreators.signOutUserSuccess())],
])('nothing is announced to who %s', async (_, happen) => {
  remoteConfigService.config = { ...remoteConfigService.config, announcement_1: announce('hubs', 'en') };
  const app = await openTabs();
  happen(app);
  vi.advanceTimersByTime(2000);
  vi.useRealTimers();
  await expect.poll(app.isRatingHeld).toBe(false);
  expect(dialogs.getListed().filter(({ options }) => options.kind === 'offered')).toEqual([]);
  expect(storage.getString('announcements.shown')).toBeUndefined();
});
