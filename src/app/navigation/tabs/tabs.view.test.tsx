import { NavigationContainer } from '@react-navigation/native';
import { Provider } from 'react-redux';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { storage } from '@/platform/keyValue';
import { localeService } from '@/platform/locale';
import type { MoreMenuEntries } from '@/profile/more/menu';
import { appActionCreators } from '@/state/app/actions';
import { countryCodeSetting } from '@/state/settings/settings';
import { tooltipActionCreators } from '@/state/tooltip/actions';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { nextFrame, waitUntil } from '@/testing/waitUntil';
import { OverlayHost } from '@/ui/design/controls/drawer/Overlay';
import { Typography } from '@/ui/design/theme/Typography';
import { MainTabs } from './MainTabs';
import { getShownTabs, type TabName, tabScreens, tabTable } from './tabTable';

await import('@/ui/design/legacy/tooltip/TipContainer');

const screen = (name: string) => () => <Typography>{`Screen ${name}`}</Typography>;
for (const name of Object.keys(tabTable) as TabName[]) tabScreens[name] = screen(name);
tabScreens.More = ({ route }: { route: { params: MoreMenuEntries } }) => (
  <Typography>{route.params.labelCardData.join()}</Typography>
);

function openTabs(state = {}) {
  const app = startTestStore({ state: { Auth: { user: { user_id: 'U1' } }, ...state } });
  renderView(
    <Provider store={app.store}>
      <NavigationContainer>
        <OverlayHost>
          <MainTabs />
        </OverlayHost>
      </NavigationContainer>
    </Provider>,
  );
  return app;
}

const tab = (name: string) => page.getByRole('tab', { name });

const labels = () =>
  page
    .getByRole('tab')
    .elements()
    .map(({ textContent }) => textContent);

function choose(language: string, region: string) {
  vi.spyOn(navigator, 'language', 'get').mockReturnValue(language);
  localeService.checkLanguageChange();
  countryCodeSetting.setSetting(region);
}

beforeEach(() => {
  storage.remove('emit.appIntro.done');
  choose('en-US', 'US');
});

test('the app starts in Cook Control, and a press opens another tab', async () => {
  openTabs();
  await expect.element(tab('Cook Control')).toHaveAttribute('aria-selected', 'true');
  expect(labels()).toEqual(['Home', 'Cook Control', 'Recipes', 'More']);
  await tab('Recipes').click();
  await expect.element(page.getByText('Screen Recipes')).toBeVisible();
  await expect.element(tab('Recipes')).toHaveAttribute('aria-selected', 'true');
  // Covered tabs can't be reached with the keyboard.
  expect(page.getByText('Screen CookControl').element().closest('[inert]')).not.toBeNull();
  expect(page.getByText('Screen Recipes').element().closest('[inert]')).toBeNull();
});

const french = ['Contrôle cuisson', 'Favoris', 'Notifications', 'Plus'];

test.each([
  ['fr-CA', 'US', 'CookControlFavorites', french],
  ['fr-CA', 'GB', 'SeeAllFavoriteCalculationsTab', french],
  ['en-GB', 'GB', 'SeeAllFavoriteCalculationsTab', ['Cook Control', 'Favorites', 'Notifications', 'More']],
])('%s in %s has its own set of tabs', async (language, region, favorites, texts) => {
  choose('en-US', region);
  openTabs();
  await expect.element(tab('Cook Control')).toBeVisible();
  // Change the language while the app is running.
  choose(language, region);
  await vi.waitFor(() => expect(labels()).toEqual(texts));
  expect(getShownTabs()).toEqual(['CookControl', favorites, 'Notification', 'More']);
  await tab(texts.at(-1) ?? '').click();
  await expect.element(page.getByText('appliances,cookingHistory,accountInfo,help')).toBeVisible();
});

test('screens can hide the tabs', async () => {
  const { dispatch } = openTabs();
  await expect.element(page.getByRole('tablist')).toBeVisible();
  dispatch(appActionCreators.displayTabbar(false));
  await expect.element(page.getByRole('tablist')).not.toBeInTheDocument();
  dispatch(appActionCreators.displayTabbar(true));
  await expect.element(page.getByRole('tablist')).toBeVisible();
});

test('a hint appears at its tab after a while, and its button closes it permanently', async () => {
  const { actions, dispatch, getState } = openTabs({ Tooltip: {} });
  await expect.element(tab('More')).toBeVisible();
  await vi.waitFor(() =>
    expect(actions).toContainEqual(tooltipActionCreators.triggerTooltip('addingNewAppliance')),
  );
  await expect.poll(() => actions).toContainEqual(tooltipActionCreators.triggerTooltip('smartBar'));

  const hint = page.getByText('Tap here to cook with and monitor your Torvel appliances.');
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  dispatch(tooltipActionCreators.setId('smartBar'));
  await waitUntil(() => vi.getTimerCount());
  vi.advanceTimersByTime(2000);
  await nextFrame();
  expect(hint.query()).toBeNull();
  vi.advanceTimersByTime(1000);
  vi.useRealTimers();
  await expect.element(hint).toBeVisible();
  const button = page.getByRole('button', { name: 'GOT IT' });
  const boxOf = (element: Element) => element.getBoundingClientRect();
  await vi.waitFor(() =>
    expect(boxOf(button.element()).bottom).toBeLessThan(boxOf(tab('Cook Control').element()).top),
  );
  await button.click();
  await expect.element(hint).not.toBeInTheDocument();
  expect(getState().Tooltip).toMatchObject({ currentTooltipId: null, shownTooltipIds: ['smartBar'] });
});

test('when the tabs first appear, the intro is marked as done and the likes are loaded', async () => {
  const { actions } = openTabs();
  await vi.waitFor(() =>
    expect(actions.map(({ type }) => type)).toEqual(
      expect.arrayContaining(['GET_RECIPE_LIKES', 'GET_LIKED_RECIPES_MAP']),
    ),
  );
  expect(storage.getString('emit.appIntro.done')).toBe('done');
});
