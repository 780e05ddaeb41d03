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

/** The one container reference. Calls before the container is ready are dropped, not replayed later. */
export const navigationRef = createNavigationContainerRef<Record<string, RouteParams | undefined>>();

/**
 * Goes to a route, back to the existing screen of that name where there is one. A screen inside a modal stack
 * or a tab is named by `{ screen, params }`.
 */
export function navigate(name: ScreenName, params?: RouteParams): void {
  if (navigationRef.isReady()) navigationRef.dispatch(navigateAction(name, params));
}

/** Opens a screen of the onboarding. */
export const onboardingNavigateTo = ({ route, params }: { route: ScreenName; params?: RouteParams }): void =>
  navigate(SCREENS.ONBOARDING_MODAL, { screen: route, params });

/**
 * Opens the set-up of a cook, above one that may lie open below: a notification has led away from that, and it isn't to be changed.
 * The second half of a double press comes to the one that the first has opened.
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

/** Whether the app has a screen, which may depend on the user's language and region. */
export const hasRoute = (name: string): boolean =>
  !navigationRef.isReady() || navigationRef.getRootState()?.routeNames.includes(name) !== false;

/** Where the target has no screen, the not-found screen opens over what shows, so that there is a way back. */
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

/** Takes a screen away, also one that lies under others; with a key, only that one of its name. */
export function closeScreen(name: ScreenName, key?: string): void {
  const isMeant = (route?: Route<string>) => route?.name === name && (!key || route.key === key);
  if (isMeant(getCurrentRoute())) {
    goBack();
    return;
  }
  const state = navigationRef.isReady() ? navigationRef.getRootState() : undefined;
  const routes = state?.routes.filter((route) => !isMeant(route));
  if (!state || !routes?.length || routes.length === state.routes.length) return;
  navigationRef.dispatch(CommonActions.reset({ ...state, routes, index: routes.length - 1 }));
}

export const navigationService = { navigationRef, navigate, resetRoot, setParams, goBack };

export function getCurrentRoute(): Route<string> | undefined {
  // The reference itself complains when it is asked before there is a container.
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

/** Keeps the screen awake exactly while an onboarding route shows. */
export function handleOnboardingKeepAwake(routeName: string): void {
  keepOnboardingAwake((ONBOARDING_SCREENS as readonly string[]).includes(routeName));
}

/** Notifications open them over whatever somebody is at. */
const COOK_PAGES: readonly string[] = [
  SCREENS.THERMOMETER_ACTIVE_COOK,
  SCREENS.COOKER_CONTROL,
  SCREENS.OVEN_CONTROL,
];

type RootState = PartialState<NavigationState>;

/**
 * Shows a page about cooks in place of all that led to it. What somebody was at before a notification led them to a cook stays below
 * it, as they may have been writing there. Where there is nothing of the kind, `show` opens the page.
 */
function showAfterCook(page: RootState['routes'][number], show: () => void): void {
  const state = navigationRef.isReady() ? navigationRef.getRootState() : undefined;
  const index = state?.routes.findLastIndex(({ name }) => COOK_PAGES.includes(name)) ?? -1;
  const opener = state?.routes[index];
  // The lowest are the tabs.
  if (!state || !opener || index < 2) {
    show();
    return;
  }
  const isOpen = opener.name === page.name;
  const routes = [...state.routes.slice(0, index), isOpen ? { ...page, key: opener.key } : page];
  navigationRef.dispatch(CommonActions.reset({ ...state, routes, index } as NavigationState));
}

/** Shows the Cook Control list, scrolled to one appliance, with nothing to go back to. */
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

/** Shows a cooker's control, with nothing below it but the Cook Control list. */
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

/** Returns to the page of an oven or a cooker, from which the way back leads to all appliances. */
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
