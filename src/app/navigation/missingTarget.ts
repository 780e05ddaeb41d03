import type { InitialState } from '@react-navigation/native';
import type { RouteParams } from '@/navigation/navigateAction';
import { type RouteName, SCREENS } from '@/navigation/screens';
import type { cameraRoutes } from './camera/cameraTable';
import { cookControlRoutes } from './cookControl/cookControlTable';
import { homeRoutes } from './home/homeTable';
import { getShownRoutes } from './modalRoutes';
import { onboardingRoutes } from './onboarding/onboardingTable';
import { hasRootRoute } from './RootStack';
import { recipesRoutes } from './recipes/recipesTable';
import type { RootRoute } from './rootGroups';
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

// The route that the compiler names here has no screen yet: it needs a place in `rootGroups.ts` or in one of these tables.
({}) satisfies Record<Exclude<RouteName, PlacedRoute>, never>;

type Target = InitialState['routes'][number];

/**
 * The routes that each navigator below the root stack has now. Without its row here, no link leads into a navigator:
 * the library itself would open its first screen for a link to a missing one.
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
 * The way from the main tabs to one of their screens; nothing for others. Notifications name the screen alone, which the
 * library finds only from within its tab.
 */
export function findInTabs(name: string, params?: RouteParams): RouteParams | undefined {
  const tabs = getShownTabs();
  if (tabs.some((tab) => tab === name)) return { screen: name, params };
  const tab = tabs.find((one) => nestedRoutes[one]?.().includes(name));
  // The tab's first screen lies below it, also where nobody has opened the tab yet.
  return tab && { screen: tab, params: { screen: name, initial: false, params } };
}

/** The first route on the way to a link's target that isn't there. */
function findMissing({ routes }: InitialState, isThere: (name: string) => boolean): Target | undefined {
  const target = routes.at(-1);
  if (!target || !isThere(target.name)) return target;
  const inside = nestedRoutes[target.name]?.();
  return target.state && findMissing(target.state, (name) => inside?.includes(name) ?? false);
}

/** A link may lead to a screen that the app doesn't have, or not in the user's region: then the not-found screen opens. */
export function replaceMissingTarget(state: InitialState): InitialState {
  const missing = findMissing(state, hasRootRoute);
  if (!missing) return state;
  const { name, params } = missing;
  const notFound = { name: SCREENS.FOUR_OH_FOUR, params: { type: 'NAVIGATE', payload: { name, params } } };
  return { routes: [{ name: SCREENS.MAIN }, notFound] };
}
