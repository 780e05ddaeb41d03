import type {
  LinkingOptions,
  NavigationAction,
  NavigationState,
  ParamListBase,
  PartialState,
} from '@react-navigation/native';
import { navigationRef } from '@/navigation/navigationService';
import { handleBackPress } from '@/platform/backButton/index.web';

type State = NavigationState | PartialState<NavigationState>;

/** Returns the number of screens below the open one. */
function countBelow({ type, routes, index = routes.length - 1 }: State): number {
  const counted = routes.slice(type === 'stack' ? 0 : index, index + 1);
  return counted.reduce((sum, { state }) => sum + (state ? countBelow(state) : 0), counted.length - 1);
}

/**
 * Connects the browser's back and forward buttons to the screens. The page's address contains only the number of
 * screens below the open one. So when several screens have closed at the same time, the browser can return to the
 * history entry that matches this number. An address with the screens themselves would reveal their params.
 */
export const browserHistory: LinkingOptions<ParamListBase> | undefined = {
  prefixes: [],
  getStateFromPath: () => undefined,
  getPathFromState(state) {
    const below = countBelow(state);
    return window.location.pathname + (below > 0 ? `?${below}` : '');
  },
};

/**
 * The last press on the browser's back button that was handled. If its handler closes screens, the listener below is
 * called again with the same press, and must ignore it.
 */
let handledPress: Event | undefined;

/** Number of history entries that the press goes back, if the browser reports it. */
let stepsBack = 1;

/**
 * Whether one step back would close several screens. Screens that open together share a history entry, for example an
 * oven's page and the set-up above it.
 */
function closesSeveralScreens({ type, payload }: NavigationAction): boolean {
  if (type !== 'RESET' || stepsBack > 1) return false;
  const open = navigationRef.getRootState()?.routes ?? [];
  const { routes = [] } = (payload ?? {}) as Partial<State>;
  return open.length - routes.length > 1 && routes.every(({ key }, index) => key === open[index]?.key);
}

interface BeforeRemoveEvent {
  data: { action: NavigationAction };
  preventDefault(): void;
}

/**
 * Listeners for all stacks. They make the browser's back button work like a phone's. A press first closes a dialog
 * above the screen, or goes back within the screen. If there is nothing of the kind, it closes one screen. The app's
 * own buttons close a screen immediately.
 */
export const stackListeners = {
  beforeRemove(event: BeforeRemoveEvent) {
    const press = window.event;
    if (press?.type !== 'popstate' || press === handledPress) return;
    handledPress = press;
    if (handleBackPress()) event.preventDefault();
    else if (closesSeveralScreens(event.data.action)) {
      event.preventDefault();
      navigationRef.goBack();
    }
  },
};

/** Whether going back closes a screen. Otherwise it changes the tab. */
function canLeaveScreen(state?: State): boolean {
  if (!state) return false;
  const { type, index = 0, routes } = state;
  return (type === 'stack' && index > 0) || canLeaveScreen(routes[index]?.state);
}

// Going back between tabs closes no screen, so `stackListeners` aren't called. Handle these presses here, in
// browsers that have the Navigation API.
window.navigation?.addEventListener('navigate', (event) => {
  const { navigationType, destination, userInitiated, cancelable } = event;
  const place = window.navigation.currentEntry?.index ?? 0;
  if (navigationType === 'traverse') stepsBack = place - destination.index;
  const isBack = navigationType === 'traverse' && userInitiated && destination.index < place;
  if (!isBack || !cancelable || canLeaveScreen(navigationRef.getRootState())) return;
  if (handleBackPress()) event.preventDefault();
});
