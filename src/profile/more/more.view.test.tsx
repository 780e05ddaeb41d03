/*
 * Tests the More tab and the screens behind it in a browser, from the press of a button to the
 * resulting screen, setting or analytics event. `openMore` installs the mocked service, renders
 * the app on the tab and waits for its heading, so each test starts from a finished screen. Some
 * tests keep the object with the responses and change it later, which alters what the service
 * answers from then on. Tests that change the language or the clock register their clean-up with
 * `onTestFinished`, so that it also runs after a failure.
 */
import { Linking } from 'react-native';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { goBack, navigationRef } from '@/navigation/navigationService';
import { localeService } from '@/platform/locale';
import { restart } from '@/platform/restart';
import type { AuthUser, UserSettings } from '@/state/auth/types';
import { countryCodeSetting, temperatureUnitSetting } from '@/state/settings/settings';
import { recordAnalytics } from '@/testing/recordedAnalytics';
import { renderApp } from '@/testing/renderApp';
import { provideThemeType } from '@/ui/design/theme/themeType';
import { toasts } from '@/ui/design/toast/toasts';
import { createBasket, createPendingShare, type MoreResponses, startMoreService } from './testing';

// Load the screen first, so that loading doesn't count towards the timeouts of the tests.
await import('./Preference');

const { getEvents } = recordAnalytics();
/**
 * A function, because the event must be looked up after the click and not when the module loads.
 */
const getLastClick = () => getEvents('general.click').at(-1);

const ann: AuthUser = { user_id: 'U1', email: 'ann@example.com', first_name: 'Ann', last_name: 'Doe' };

/**
 * `title` is the heading to wait for, which depends on the language: 'More' in English, 'Plus' in
 * French. `settings` becomes the only element of the user's list of settings.
 */
async function openMore(responses: MoreResponses = {}, settings: UserSettings = {}, title = 'More') {
  await startMoreService(responses);
  const app = await renderApp({
    routes: [{ name: 'Main', params: { screen: 'More' } }],
    state: {
      Auth: { user: { ...ann, settings: [settings] } },
      App: { deviceInfo: { APP_VERSION: '2.3.1', BUILD_NUMBER: '456' } },
    },
  });
  await expect.element(page.getByRole('heading', { name: title })).toBeVisible();
  return app;
}

/**
 * Locators are resolved when they are used, so one can be created before its element exists.
 */
const button = (name: string | RegExp) => page.getByRole('button', { name });
const radio = (name: string) => page.getByRole('radio', { name });
const getParams = () => navigationRef.getCurrentRoute()?.params;

test('a user without a profile is asked to create one', async () => {
  const app = await openMore();
  await button('Ann Doe Tap here to set up your profile').click();
  await expect.poll(app.getScreen).toBe('SetupProfile');
  expect(getParams()).toEqual({ origin: 'default' });
});

test('a user whose profile can’t be loaded isn’t asked to create another one', async () => {
  // Null stands for a failed load, while leaving `profiles` out would mean that the user has none.
  const service: MoreResponses = { profiles: null };
  const app = await openMore(service);
  // The exact name matters: with the hint to set up a profile, the row would have a longer name
  // and wouldn't match.
  const own = page.getByRole('button', { name: 'Ann Doe', exact: true });
  await own.click();
  await expect.poll(() => toasts.getShown()?.text1).toMatch(/^Something went wrong/);
  expect(app.getScreen()).toBe('More');
  // The mock reads this object on each request, so the next press succeeds without restarting the
  // service.
  service.profiles = [{ __typename: 'Profile', user_id: 'U1', username: 'ann' }];
  await own.click();
  await expect.poll(app.getScreen).toBe('ProfilePage');
});

test('in Canadian French, which has no profiles, the first row opens the account', async () => {
  const language = vi.spyOn(navigator, 'language', 'get').mockReturnValue('fr-CA');
  // The service has to be told to look at the language again after the spy has changed it.
  localeService.checkLanguageChange();
  onTestFinished(() => {
    // Restore the browser's language first, because the check on the next line reads it. In the
    // opposite order, later tests would still run in French.
    language.mockRestore();
    localeService.checkLanguageChange();
  });
  const app = await openMore({}, {}, 'Plus');
  await button(/^Ann Doe/).click();
  await expect.poll(app.getScreen).toBe('AccountInformation');
});

test('the More tab opens the account', async () => {
  const app = await openMore();
  await button('Account Information').click();
  await expect.element(page.getByText('ann@example.com')).toBeVisible();
  expect(app.getScreen()).toBe('AccountInformation');
});

// Columns: title, ingredients in the basket, preferred shop, name of the card's button, and the
// screen that it opens. The two ingredients 'salt' and 'beans' give the name 'Basket, 2'.
test.each([
  ['an empty basket first asks for a shop', [], undefined, 'Basket', 'SelectShoppingPlatform'],
  ['a basket with a shop shows its size and opens', ['salt', 'beans'], 'P1', 'Basket, 2', 'Basket'],
])('%s', async (_, ingredients, preferred_platform_id, name, target) => {
  const shopping = { preferred_platform_id };
  const app = await openMore({ currentBasket: createBasket(...ingredients) }, { shopping });
  const isLoadingSettings = app.actions.some(({ type }) => type === 'GET_USER_SETTINGS');
  // The settings are expected to be requested only if the store doesn't hold a preferred shop yet.
  expect(isLoadingSettings).toBe(!preferred_platform_id);
  await button(name).click();
  await expect.poll(app.getScreen).toBe(target);
});

test('a new offer to share an appliance is marked when the user returns after a while', async () => {
  // Only `Date` is replaced. Real timers keep running, because the polling expectations and the
  // app itself rely on them.
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const responses: MoreResponses = {};
  await openMore(responses);
  const mark = button('Appliances, PENDING').getByTestId('badge');
  // No share exists yet, so this shows that the mark found later comes from the new offer.
  await expect.element(mark).not.toBeInTheDocument();
  responses.shares = [createPendingShare()];
  await button('App Information').click();
  await expect.element(page.getByText('2.3.1 (456)')).toBeVisible();
  // The share expires an hour after its creation, so it is still valid after these 61 seconds.
  vi.setSystemTime(Date.now() + 61_000);
  goBack();
  await expect.element(mark).toBeVisible();
});

test('a new temperature unit applies immediately', async () => {
  // Start from a known unit, so that choosing Celsius is a real change.
  temperatureUnitSetting.setSetting('fahrenheit');
  await openMore();
  await button('Temperature Units °F').click();
  await expect.element(radio('Fahrenheit')).toBeChecked();
  await radio('Celsius').click();
  await expect.element(radio('Celsius')).toBeChecked();
  expect(getLastClick()).toEqual({
    screen_name: 'TemperatureUnitSetting',
    component_name: 'settings_select',
    component_content: 'temperature_unit',
    feature_code: 'user_settings',
    extra_attributes: { value: 'celsius' },
  });
  // The row on the More tab must show the new unit without a reload of the app.
  goBack();
  await expect.element(button('Temperature Units °C')).toBeVisible();
});

test('a new region restarts the app after it is saved', async () => {
  // The mock keeps the real restart from running in the middle of the test and counts the calls.
  const restartApp = vi.spyOn(restart, 'restartApp').mockResolvedValue();
  countryCodeSetting.setSetting('US');
  await openMore();
  await button('Region United States + Canada').click();
  const save = button('Save Changes');
  // There is nothing to save until another region is chosen.
  await expect.element(save).toBeDisabled();
  await radio('Device Region (Default)').click();
  // Choosing a region only selects it. The stored value changes with the press on the save button.
  expect(countryCodeSetting.settingValue).toBe('US');
  await save.click();
  // Once the restart has been requested, the next line expects the setting to be stored already. A
  // restart before that could lose the choice.
  await expect.poll(() => restartApp.mock.calls).toHaveLength(1);
  expect(countryCodeSetting.settingValue).toBe('device');
  expect(getLastClick()).toEqual({
    screen_name: 'RegionSetting',
    component_name: 'settings_select',
    component_content: 'country_code',
    feature_code: 'user_settings',
    extra_attributes: { value: 'device' },
  });
});

test('a card chooses the theme of the app', async () => {
  const set = vi.fn();
  // This source always reports the dark theme and never announces a change, so the test checks the
  // call of `set` and not a new look.
  provideThemeType({ get: () => 'dark', set, subscribe: () => () => undefined });
  await openMore();
  await button('App Appearance').click();
  await page.getByRole('radio', { name: 'Appearance Light Theme', checked: false }).click();
  expect(set).toHaveBeenCalledWith('light');
  expect(getLastClick()).toEqual({
    screen_name: 'AppAppearance',
    component_name: 'theme_card',
    component_content: 'light',
    feature_code: 'app_preferences',
  });
});

test('pressing the tab again scrolls to the top', async () => {
  await openMore();
  const top = button('Ann Doe Tap here to set up your profile');
  await expect.element(top).toBeInViewport();
  // Scrolls to a row further down, which pushes the first row out of view. The check that follows
  // proves it, or else the final one would pass without any scrolling.
  page.getByRole('link', { name: 'Language Settings' }).element().scrollIntoView();
  await expect.element(top).not.toBeInViewport();
  await page.getByRole('tab', { name: 'More' }).click();
  await expect.element(top).toBeInViewport();
});

test('the shop opens outside the app', async () => {
  // Replaces the call that would leave the app, and records the address it gets.
  const openURL = vi.spyOn(Linking, 'openURL').mockResolvedValue(undefined);
  await openMore();
  await button('Shop Torvel').click();
  expect(openURL).toHaveBeenCalledWith(expect.stringMatching(/\/products$/));
  expect(getLastClick()).toEqual({
    screen_name: 'Preference',
    component_name: 'shop_torvel_button',
    feature_code: 'cross_promote',
  });
});
