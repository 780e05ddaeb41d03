/*
 * Tests in a browser which banner `usePromotionalBanner` picks and what its buttons do, plus the
 * carousel on its own. `show` writes banners to the remote configuration, starts a store with the
 * given appliances and renders the result. Configuration and storage are shared by the tests, so
 * `beforeEach` resets them before each one.
 */
import { NavigationContext } from '@react-navigation/native';
import { Provider } from 'react-redux';
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { SMART_COOKER_CATEGORY, SMART_TOAF_CATEGORY } from '@/base/catalogue/appliances';
import { TORVEL_WEBSITE_URLS } from '@/base/websitePages';
import { storage } from '@/platform/keyValue';
import { remoteConfigService } from '@/platform/remoteConfig';
import type { CookControlBannerContent } from '@/platform/remoteConfig/types';
import { holdTimers } from '@/testing/holdTimers';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { PictureCarousel } from './PictureCarousel';
import { usePromotionalBanner } from './usePromotionalBanner';

/**
 * Records the links and keeps the browser from opening them.
 */
const openPage = vi.spyOn(window, 'open').mockReturnValue(null);
/**
 * Compares the whole list of calls, so a second opening fails too. `URL` brings the expected link
 * into its normalized form, for example with a slash after a bare host.
 */
const expectOpened = (link: string) =>
  expect(openPage.mock.calls.map(([url]) => url)).toEqual([new URL(link).href]);

function Banner({ showCrossPromoteBanner = true }: { showCrossPromoteBanner?: boolean }) {
  return usePromotionalBanner({ showCrossPromoteBanner });
}

/**
 * The first content becomes "cookControlBanner_0" with the id "B0", the second
 * "cookControlBanner_1" with "B1". The store needs an `APP_VERSION`, because the offer isn't
 * rendered without one.
 */
function show(categories: string[], contents: CookControlBannerContent[] = []) {
  const banners = contents.map((content, index) => [
    `cookControlBanner_${index}`,
    { id: `B${index}`, translations: { en: content } },
  ]);
  // Assigns a new object instead of changing the current one, so the copy in `config` stays as it
  // was and can be restored.
  remoteConfigService.config = { ...remoteConfigService.config, ...Object.fromEntries(banners) };
  const uniqueDevices = Object.fromEntries(categories.map((category_id) => [category_id, { category_id }]));
  const { store } = startTestStore({
    state: { App: { deviceInfo: { APP_VERSION: '1.0' } }, Device: { uniqueDevices } },
  });
  renderView(
    <Provider store={store}>
      <Banner />
    </Provider>,
  );
}

/**
 * A locator searches when it is used, so it can be defined before anything is rendered.
 */
const close = page.getByRole('button', { name: 'Close' });
const config = { ...remoteConfigService.config };
// The stored date of the last closing may stay: without a stored version the offer is due,
// whatever the date.
beforeEach(() => {
  openPage.mockClear();
  remoteConfigService.config = config;
  for (const key of ['cookControlBanner.shown', 'crossPromote.banner.lastDismissVersion'])
    storage.remove(key);
});

test('a user who lacks one kind of appliance gets a link to it, until they close the offer', async () => {
  // The thermometer is the one promoted kind that is missing, so the button leads to its page.
  show([SMART_COOKER_CATEGORY, SMART_TOAF_CATEGORY]);
  await page.getByRole('button', { name: 'Shop Now' }).click();
  expectOpened(TORVEL_WEBSITE_URLS.DEVICE.SMART_THERMOMETER);
  await close.click();
  await expect.element(page.getByText('Shop The Collection')).not.toBeInTheDocument();
  expect(storage.getString('crossPromote.banner.lastDismissVersion')).toBe('1.0');
  // If no date had been stored, 0 would take its place and the difference would be far above a
  // minute.
  expect(Date.now() - (storage.getNumber('crossPromote.banner.lastDismissDate') ?? 0)).toBeLessThan(60_000);
});

test("the pictures of an offer don't move while another page is in front", async () => {
  const screen = { isInFront: true, listeners: [] as (() => void)[] };
  // Ignores the event name, so each listener is called for both directions, and `isFocused` tells
  // which one it is.
  const navigation = {
    isFocused: () => screen.isInFront,
    addListener(_: string, listener: () => void) {
      screen.listeners.push(listener);
      return () => {};
    },
  };
  renderView(
    <NavigationContext value={navigation as never}>
      <PictureCarousel pictures={[1, 2]} width={70} height={70} />
    </NavigationContext>,
  );
  // The two pictures, and the first one again at the end of the loop.
  const countPictures = () => document.querySelectorAll('[data-expoimage]').length;
  await expect.poll(countPictures).toBe(3);
  // Covering the page leaves just the first picture, and uncovering it brings back all three.
  for (const isInFront of [false, true]) {
    screen.isInFront = isInFront;
    for (const notify of screen.listeners) notify();
    await expect.poll(countPictures).toBe(isInFront ? 3 : 1);
  }
});

test('a user who lacks several kinds of appliances gets a link to the home page', async () => {
  // Two kinds are missing here, so neither has a claim to the link.
  show([SMART_COOKER_CATEGORY]);
  await page.getByRole('button', { name: 'Shop Now' }).click();
  expectOpened(TORVEL_WEBSITE_URLS.HOME);
});

test('the maker’s news come before offers, and show a closing message; after that there is no banner', async () => {
  const dismiss = { title: 'See you', body: 'Find it in <text bold>More</text>.', dismissalDurationMs: 300 };
  const action = { text: 'Read', type: 'link', link: 'https://example.com/news' } as const;
  // The user owns nothing, so an offer would be possible too. That makes the check for no "news"
  // and no "Shop" at the end meaningful.
  show([], [{ title: 'First news', action, dismiss }, { title: 'Second news' }]);
  await page.getByRole('button', { name: 'Read' }).click();
  expectOpened(action.link);
  // Has to come before the click on Close, because that click starts the timer of 300 ms. The
  // message is checked before `leave` is called, so a slow browser can't miss it.
  const leave = holdTimers(dismiss.dismissalDurationMs);
  await close.click();
  await expect.element(page.getByText('Find it in More.')).toBeVisible();
  leave();
  await expect.element(page.getByText('See you')).not.toBeInTheDocument();
  expect(page.getByText(/news|Shop/).elements()).toEqual([]);
  // Just the closed banner is recorded, not the second one. If nothing was stored, parsing the
  // empty text throws and the test fails.
  expect(JSON.parse(storage.getString('cookControlBanner.shown') ?? '')).toEqual({ B0: true });
});
