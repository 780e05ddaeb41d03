import { afterEach, expect, test, vi } from 'vitest';
import { navigate } from '@/navigation/navigationService';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import { localeService } from '@/platform/locale';
import { buildNavInfo, navInfoMap } from '@/profile/more/menu';
import { countryCodeSetting } from '@/state/settings/settings';
import { renderApp } from '@/testing/renderApp';
import { nextFrame, waitUntil } from '@/testing/waitUntil';
import { onboardingRoutes } from './onboarding/onboardingTable';
import { rootGroups } from './rootTable';
import { appEditions } from './tabs/tabTable';

// Replace the screens: only the navigation is tested.
const EmptyScreen = () => null;
const kept: readonly string[] = [SCREENS.ONBOARDING_MODAL, SCREENS.FOUR_OH_FOUR];
for (const { screens } of Object.values(rootGroups)) {
  for (const [name, screen] of Object.entries(screens)) {
    if (!kept.includes(name)) screen.component = EmptyScreen;
  }
}
for (const route of onboardingRoutes) Object.assign(route, { component: EmptyScreen });

function liveIn(language: string, region: string) {
  vi.spyOn(navigator, 'language', 'get').mockReturnValue(language);
  localeService.checkLanguageChange();
  countryCodeSetting.setSetting(region);
}
afterEach(() => liveIn('en-US', 'US'));

test.each([
  ['en-US', 'US', appEditions.whole.menu],
  ['fr-CA', 'US', appEditions.canadianFrench.menu],
  ['en-GB', 'GB', appEditions.british.menu],
])('no menu item or route leads to a missing page: %s in %s', async (language, region, menu) => {
  liveIn(language, region);
  const app = await renderApp({ routes: [{ name: 'Main' }] });
  const entries = [
    ...buildNavInfo({ hasRegisteredProbe: true, navSelection: menu.navSelection }),
    ...[...menu.labelCardData, ...menu.bottomNavSelections].map((key) => navInfoMap[key]),
  ];
  const isShown = (place: { isShown?: () => boolean }) => place.isShown?.() ?? true;
  const targets: { name: ScreenName; screen?: ScreenName }[] = [
    ...entries.flatMap(({ screen }) => (screen ? { name: screen } : [])),
    ...Object.values(rootGroups)
      .filter(isShown)
      .flatMap(({ screens }) => Object.keys(screens).map((name) => ({ name: name as ScreenName }))),
    ...onboardingRoutes.filter(isShown).map(({ name }) => ({ name: SCREENS.ONBOARDING_MODAL, screen: name })),
  ];
  const missing: string[] = [];
  for (const { name, screen } of targets.filter((target) => target.name !== SCREENS.FOUR_OH_FOUR)) {
    navigate(name, { screen });
    const isOpen = () => app.getRootScreens().at(-1) === name && (!screen || app.getScreen() === screen);
    await nextFrame();
    await waitUntil(() => isOpen() || app.getScreen() === SCREENS.FOUR_OH_FOUR);
    if (!isOpen()) missing.push(screen ?? name);
  }
  expect(missing).toEqual([]);
});
