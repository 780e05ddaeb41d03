/*
 * Checks the offline notice in a browser, first around a whole screen and then by itself. The
 * first test wraps a small screen with a title outside the `OnlineArea` and a button inside it,
 * and drives the network state and the screen location through store actions. Its steps build on
 * each other: offline at the start, then online, then offline again at the search results. The
 * second test replaces the browser's language instead.
 */
import { Image } from 'expo-image';
import { Text } from 'react-native';
import { Provider } from 'react-redux';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { localeService } from '@/platform/locale';
import { networkActionCreators } from '@/state/network/actions';
import { screenActionCreators } from '@/state/screen/actions';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { NoNetwork } from './NoNetwork';
import { OnlineArea, useNetworkAware } from './useNetworkAware';

// biome-ignore lint/correctness/useHookAtTopLevel: it creates a component and isn't a hook
const Recipes = useNetworkAware(({ title }: { title: string }) => (
  <>
    <Text>{title}</Text>
    <OnlineArea>
      <Text role="button">Beef Stew</Text>
    </OnlineArea>
  </>
));

test('a screen is covered until the phone reports that the internet is reachable', async () => {
  const { dispatch, store } = startTestStore();
  const prefetch = vi.spyOn(Image, 'prefetch');
  renderView(
    <Provider store={store}>
      <Recipes title="My recipes" />
    </Provider>,
  );
  const notice = page.getByRole('status');
  const getTop = () => notice.element().getBoundingClientRect().top;
  await expect.element(page.getByText(/Please check your internet connection/)).toBeVisible();
  expect(getTop()).toBe(48);

  // `null` counts as offline, like the state before the first report. The cast allows a network
  // state with only these two fields.
  const report = (isInternetReachable: boolean | null) =>
    dispatch(networkActionCreators.setNetInfo({ type: 'wifi', isInternetReachable } as never));
  expect(prefetch).not.toHaveBeenCalled();
  // Keyboard users must not reach the content below the notice.
  expect(page.getByText('Beef Stew').element().closest('[inert]')).not.toBeNull();
  // The title is outside the `OnlineArea`, so it must stay reachable while offline.
  expect(page.getByText('My recipes').element().closest('[inert]')).toBeNull();
  report(true);
  await expect.element(notice).not.toBeInTheDocument();
  // The picture must be loaded before the phone is offline again.
  expect(prefetch).toHaveBeenCalledWith(expect.stringContaining('missing1'));
  await expect.element(page.getByText('My recipes')).toBeVisible();
  expect(page.getByText('Beef Stew').element().closest('[inert]')).toBeNull();

  // At this location the cover sets `hasExtraHeight`, which moves the notice down from 48 to 64.
  dispatch(screenActionCreators.setScreenLocation('SearchResult'));
  report(null);
  await expect.element(notice).toBeVisible();
  expect(getTop()).toBe(64);
});

test('the notice is in the app’s language', async () => {
  const language = vi.spyOn(navigator, 'language', 'get').mockReturnValue('fr-CA');
  localeService.checkLanguageChange();
  // The order matters: the language must be restored before the second check, or the service would
  // read French again and keep it for later tests.
  onTestFinished(() => {
    language.mockRestore();
    localeService.checkLanguageChange();
  });
  renderView(<NoNetwork />);
  await expect.element(page.getByText(/Vérifiez votre connexion Internet/)).toBeVisible();
});
