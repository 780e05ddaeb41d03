import type { InitialState } from '@react-navigation/native';
import type { RouteParams } from '@/navigation/navigateAction';
import { type RouteName, SCREENS } from '@/navigation/screens';
import type { cameraRoutes } from './camera/cameraTable';
import { cookControlRoutes } from './cookControl/cookControlTable';
import { getShownRoutes } from './defineRoutes';
import { homeRoutes } from './home/homeTable';
import { onboardingRoutes } from './onboarding/onboardingTable';
import { hasRootRoute } from './RootStack';
import { recipesRoutes } from './recipes/recipesTable';
import type { RootRoute } from './rootTable';
import { setupCookRoutes } from './setupCook/setupCookTable';
import { getShownTabs, type TabName } from './tabs/tabTable';

type NestedTable =
  | typeof homeRoutes
  | typeof cookControlRoutes
  | typeof recipesRoutes
  | typeof onboardingRoutes
  | typeof setupCookRoutes
  | typeof cameraRoutes;

type PlacedRoute = RootRoute | TabName | NestedTable[number]['name'];

// If the compiler reports a route here, that route has no screen yet. Add it to `rootTable.ts` or to one of the tables
// in `NestedTable`.
({}) satisfies Record<Exclude<RouteName, PlacedRoute>, never>;

type Target = InitialState['routes'][number];

/**
 * Current routes of each nested navigator. They show whether a link's screen exists: for a missing screen, the library
 * would open the navigator's first screen. Screens of a navigator that isn't listed here count as missing.
 */
export const nestedRoutes: Partial<Record<string, () => readonly string[]>> = {
  [SCREENS.MAIN]: getShownTabs,
  [SCREENS.HOME]: () => homeRoutes.map(({ name }) => name),
  [SCREENS.COOK_CONTROL]: () => cookControlRoutes.map(({ name }) => name),
  [SCREENS.RECIPES]: () => recipesRoutes.map(({ name }) => name),
  [SCREENS.ONBOARDING_MODAL]: () => getShownRoutes(onboardingRoutes).map(({ name }) => name),
  [SCREENS.SETUP_COOK_MODAL]: () => getShownRoutes(setupCookRoutes).map(({ name }) => name),
};

/**
 * Returns the params that open a screen from the main tabs. Undefined if no tab has the screen. Notifications contain
 * only the screen's name, and the library finds a screen by name only within its own tab.
 */
export function findTabScreenParams(name: string, params?: RouteParams): RouteParams | undefined {
  const tabs = getShownTabs();
  if (tabs.some((tab) => tab === name)) return { screen: name, params };
  const tab = tabs.find((one) => nestedRoutes[one]?.().includes(name));
  // With `initial: false`, the tab's first screen opens below this one, even if the tab hasn't been opened yet.
  return tab && { screen: tab, params: { screen: name, initial: false, params } };
}

/** Returns the first route in a link's target that the app doesn't have. Undefined if it has all of them. */
function findMissingRoute({ routes }: InitialState, isKnown: (name: string) => boolean): Target | undefined {
  const target = routes.at(-1);
  if (!target || !isKnown(target.name)) return target;
  const inside = nestedRoutes[target.name]?.();
  return target.state && findMissingRoute(target.state, (name) => inside?.includes(name) ?? false);
}

/**
 * Replaces the target of a link with the not-found screen if the app doesn't have it in the user's language or region.
 */
export function replaceMissingTarget(state: InitialState): InitialState {
  const missing = findMissingRoute(state, hasRootRoute);
  if (!missing) return state;
  const { name, params } = missing;
  const notFound = { name: SCREENS.FOUR_OH_FOUR, params: { type: 'NAVIGATE', payload: { name, params } } };
  return { routes: [{ name: SCREENS.MAIN }, notFound] };
}
