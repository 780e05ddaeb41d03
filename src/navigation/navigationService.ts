import {
  CommonActions,
  createNavigationContainerRef,
  type NavigationState,
  type PartialState,
  type Route,
  StackActions,
} from '@react-navigation/native';
import { navigateAction, type RouteParams } from '@/navigation/navigateAction';
import { INTRO_SCREENS, ONBOARDING_SCREENS, SCREENS, type ScreenName } from '@/navigation/screens';
import { createKeepAwake } from '@/platform/keepAwake';

const READY_POLL_MS = 50;

/**
 * The only reference to the navigation container. Calls before the container is ready are dropped, not repeated later.
 */
export const navigationRef = createNavigationContainerRef<Record<string, RouteParams | undefined>>();

/**
 * Opens a screen, or returns to the existing screen of that name. `{ screen, params }` names a screen inside a modal
 * stack or a tab.
 */
export function navigate(name: ScreenName, params?: RouteParams): void {
  if (navigationRef.isReady()) navigationRef.dispatch(navigateAction(name, params));
}

/** Opens a screen for adding an appliance. */
export const onboardingNavigateTo = ({ route, params }: { route: ScreenName; params?: RouteParams }): void =>
  navigate(SCREENS.ONBOARDING_MODAL, { screen: route, params });

/**
 * Opens the modal stack for setting up a cook. If this stack is already on top, it is reused, because a double press
 * calls this function twice. A stack below other pages stays unchanged, because a notification led the user away from
 * it.
 */
export function openCookSetUp(screen: ScreenName, params: RouteParams): void {
  if (!navigationRef.isReady()) return;
  const isOnTop = navigationRef.getRootState()?.routes.at(-1)?.name === SCREENS.SETUP_COOK_MODAL;
  const open = isOnTop ? navigateAction : StackActions.push;
  navigationRef.dispatch(open(SCREENS.SETUP_COOK_MODAL, { screen, params }));
}

export function setParams(params: RouteParams): void {
  if (navigationRef.isReady()) navigationRef.setParams(params);
}

/** Whether the app has a screen. Some screens depend on the user's language and region. */
export const hasRoute = (name: string): boolean =>
  !navigationRef.isReady() || navigationRef.getRootState()?.routeNames.includes(name) !== false;

/**
 * Replaces all open screens. If the target doesn't exist, the not-found screen opens on top instead, so that the user
 * can go back.
 */
export function resetRoot(state: PartialState<NavigationState> | NavigationState): void {
  if (!navigationRef.isReady()) return;
  const target = state.routes[state.index ?? state.routes.length - 1];
  if (target && !hasRoute(target.name)) {
    const { name, params } = target;
    navigate(SCREENS.FOUR_OH_FOUR, { type: 'RESET', payload: { name, params } });
  } else {
    navigationRef.resetRoot(state);
  }
}

export function goBack(): void {
  if (navigationRef.isReady() && navigationRef.canGoBack()) navigationRef.goBack();
}

/** Closes a screen, even if others are above it. `key` selects one of several screens with the same name. */
export function closeScreen(name: ScreenName, key?: string): void {
  const isTarget = (route?: Route<string>) => route?.name === name && (!key || route.key === key);
  if (isTarget(getCurrentRoute())) {
    goBack();
    return;
  }
  const state = navigationRef.isReady() ? navigationRef.getRootState() : undefined;
  const routes = state?.routes.filter((route) => !isTarget(route));
  if (!state || !routes?.length || routes.length === state.routes.length) return;
  navigationRef.dispatch(CommonActions.reset({ ...state, routes, index: routes.length - 1 }));
}

export const navigationService = { navigationRef, navigate, resetRoot, setParams, goBack };

export function getCurrentRoute(): Route<string> | undefined {
  // Read `current`, because calling the reference itself logs an error while there is no container.
  return navigationRef.current?.getCurrentRoute();
}

export function isRouteCurrent(route: { name: string }): boolean {
  return getCurrentRoute()?.name === route.name;
}

export function isCurrentRouteIntroScreen(): boolean {
  return (INTRO_SCREENS as readonly string[]).includes(getCurrentRoute()?.name ?? '');
}

export function waitForNavigationToBeReady(): Promise<true> {
  return new Promise((resolve) => {
    const timer = setInterval(() => {
      if (!navigationRef.isReady()) return;
      clearInterval(timer);
      resolve(true);
    }, READY_POLL_MS);
  });
}

const keepOnboardingAwake = createKeepAwake('onboarding');

/** Keeps the display on while an appliance is being added. */
export function handleOnboardingKeepAwake(routeName: string): void {
  keepOnboardingAwake((ONBOARDING_SCREENS as readonly string[]).includes(routeName));
}

/** Pages of running cooks. Notifications open them above whatever the user is doing. */
const COOK_PAGES: readonly string[] = [
  SCREENS.THERMOMETER_ACTIVE_COOK,
  SCREENS.COOKER_CONTROL,
  SCREENS.OVEN_CONTROL,
];

type RootState = PartialState<NavigationState>;

/**
 * Shows a page about cooks. If a notification has opened a cook's page above other pages, the new page replaces the
 * cook's page and everything above it. The other pages stay below, because the user may have been typing there. In all
 * other cases `show` opens the page.
 */
function showAfterCook(page: RootState['routes'][number], show: () => void): void {
  const state = navigationRef.isReady() ? navigationRef.getRootState() : undefined;
  const index = state?.routes.findLastIndex(({ name }) => COOK_PAGES.includes(name)) ?? -1;
  const opener = state?.routes[index];
  // Index 0 has the tabs. If the cook's page is directly above them, there are no other pages to keep.
  if (!state || !opener || index < 2) {
    show();
    return;
  }
  const isOpen = opener.name === page.name;
  const routes = [...state.routes.slice(0, index), isOpen ? { ...page, key: opener.key } : page];
  navigationRef.dispatch(CommonActions.reset({ ...state, routes, index } as NavigationState));
}

/**
 * Shows the list of the Cook Control tab, scrolled to one appliance. The only pages that remain below it are those that
 * `showAfterCook` keeps.
 */
export function resetToCookControlMain(scrollToDeviceId: string): void {
  const list = { name: SCREENS.COOK_CONTROL_MAIN, params: { scrollToDeviceId } };
  const tab = { name: SCREENS.COOK_CONTROL, state: { index: 0, routes: [list] } };
  const main = { name: SCREENS.MAIN, state: { index: 0, routes: [tab] } };
  showAfterCook(main, () => resetRoot({ index: 0, routes: [main] }));
}

/** Shows a probe's live cook above the Cook Control tab. */
export function resetToLiveCook(params: { deviceId: string; probeAddress: string }): void {
  const tabs = { index: 0, routes: [{ name: SCREENS.COOK_CONTROL }] };
  const cook = { name: SCREENS.THERMOMETER_ACTIVE_COOK, params };
  showAfterCook(cook, () => resetRoot({ index: 1, routes: [{ name: SCREENS.MAIN, state: tabs }, cook] }));
}

interface Control {
  deviceId: string;
  modelNumber?: string;
}

const getControlParams = ({ deviceId, modelNumber }: Control) => ({
  deviceId,
  analytics: { screen_content_id: deviceId, ...(modelNumber && { model_number: modelNumber }) },
});

/** Shows a cooker's control page above the Cook Control list. */
export function resetToCookerControl(control: Required<Control>): void {
  const cooker = { name: SCREENS.COOKER_CONTROL, params: getControlParams(control) };
  const tab = {
    name: SCREENS.COOK_CONTROL,
    state: { index: 1, routes: [{ name: SCREENS.COOK_CONTROL_MAIN }, cooker] },
  };
  showAfterCook(cooker, () =>
    resetRoot({ index: 0, routes: [{ name: SCREENS.MAIN, state: { index: 0, routes: [tab] } }] }),
  );
}

/** Returns to the control page of an oven or a cooker. From there, "Back" leads to the list of all appliances. */
export function returnToControl(
  name: typeof SCREENS.OVEN_CONTROL | typeof SCREENS.COOKER_CONTROL,
  control: Control,
): void {
  const params = getControlParams(control);
  const inTab = { screen: name, initial: false, params };
  showAfterCook({ name, params }, () =>
    navigate(SCREENS.MAIN, { screen: SCREENS.COOK_CONTROL, params: inTab }),
  );
}
