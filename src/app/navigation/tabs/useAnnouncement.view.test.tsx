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
// Load the dialog first, so that loading doesn't count towards a test's timeout.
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
  const isRatingSuppressed = () => getState().AppRating.shouldIgnoreRating;
  await waitUntil(isRatingSuppressed);
  return { isRatingSuppressed, dispatch };
}

test('when the tabs appear, the next announcement is shown, and no review is requested', async () => {
  remoteConfigService.config = {
    ...remoteConfigService.config,
    announcement_1: announce('probes', 'fr-CA'),
    announcement_2: announce('hubs', 'en'),
    announcement_3: announce('ovens', 'en'),
  };
  const { isRatingSuppressed } = await openTabs();
  vi.advanceTimersByTime(1999);
  await expect.element(page.getByText('About')).not.toBeInTheDocument();
  vi.advanceTimersByTime(1);
  vi.useRealTimers();
  await expect.element(page.getByText('About hubs', { exact: true })).toBeVisible();
  expect(storage.getString('announcements.shown')).toBeUndefined();

  await page.getByRole('button', { name: 'Close' }).first().click();
  await expect.poll(isRatingSuppressed).toBe(false);
  expect(storage.getString('announcements.shown')).toBe('{"hubs":true}');
  expect(page.getByText('About').query()).toBeNull();
});

test.each<[string, (app: Awaited<ReturnType<typeof openTabs>>) => void]>([
  ['is reading an alert', () => void modalPortal.show('InfoDrawer', { title: 'Your oven has stopped' })],
  ['has signed out', ({ dispatch }) => dispatch(authActionCreators.signOutUserSuccess())],
])('no announcement appears for a user who %s', async (_, interrupt) => {
  remoteConfigService.config = { ...remoteConfigService.config, announcement_1: announce('hubs', 'en') };
  const app = await openTabs();
  interrupt(app);
  vi.advanceTimersByTime(2000);
  vi.useRealTimers();
  await expect.poll(app.isRatingSuppressed).toBe(false);
  expect(dialogs.getListed().filter(({ options }) => options.kind === 'optional')).toEqual([]);
  expect(storage.getString('announcements.shown')).toBeUndefined();
});
