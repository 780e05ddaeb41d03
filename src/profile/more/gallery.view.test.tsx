/*
 * Walks through the screens of the More tab in each appearance and checks their layout. It renders
 * the app once per appearance, with a filled basket and a pending share so that the cards carry
 * their count and badge. Each further screen is opened from More and left again, so the order of
 * `screens` doesn't matter beyond its first entry.
 */
import { beforeEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { goBack, navigate } from '@/navigation/navigationService';
import type { ScreenName } from '@/navigation/screens';
import { appearances, findLayoutFaults, setAppearance, switchToFrench } from '@/testing/gallery';
import { renderApp } from '@/testing/renderApp';
import { createBasket, createPendingShare, startMoreService } from './testing';

switchToFrench();
beforeEach(() => page.viewport(360, 640));

const screens: ScreenName[] = [
  'More',
  'RegionSetting',
  'TemperatureUnitSetting',
  'AppAppearance',
  'AboutApp',
  'WebView',
];

/** After changing a view, look at the pictures that this test takes. */
test.each(appearances)('no text is cut off: $theme, text size $size', async (appearance) => {
  setAppearance(appearance);
  await startMoreService({ currentBasket: createBasket('salt', 'beans'), shares: [createPendingShare()] });
  const app = await renderApp({
    routes: [{ name: 'Main', params: { screen: 'More' } }],
    state: {
      Auth: { user: { user_id: 'U1', email: 'ann@example.com', first_name: 'ann', last_name: 'doe' } },
      App: { deviceInfo: { APP_VERSION: '2.3.1', BUILD_NUMBER: '456' } },
    },
  });
  await expect.element(page.getByRole('heading', { name: 'Plus' })).toBeVisible();
  // The app already starts on More, so that one is neither opened nor closed.
  for (const name of screens) {
    if (name !== 'More') navigate(name, { title: 'Confidentialité' });
    // Wait for the navigation to finish, or the faults of the previous screen would be measured
    // under this name.
    await expect.poll(app.getScreen).toBe(name);
    expect(await findLayoutFaults(`more-${name}`, appearance), name).toEqual([]);
    if (name !== 'More') goBack();
  }
});
