import type {
  LinkingOptions,
  NavigationAction,
  NavigationState,
  ParamListBase,
  PartialState,
} from '@react-navigation/native';
import { navigationRef } from '@/navigation/navigationService';
import { pressBackButton } from '@/platform/backButton/index.web';

type State = NavigationState | PartialState<NavigationState>;

/** How many screens lie below the open one. */
function countBelow({ type, routes, index = routes.length - 1 }: State): number {
  const counted = routes.slice(type === 'stack' ? 0 : index, index + 1);
  return counted.reduce((sum, { state }) => sum + (state ? countBelow(state) : 0), counted.length - 1);
}

/**
 * The browser's back and forward buttons follow the screens. The page's address says only how many lie below: a person who
 * leaves several at once is led to the place in the history that has the same address, and more would tell of params.
 */
export const browserHistory: LinkingOptions<ParamListBase> | undefined = {
  prefixes: [],
  getStateFromPath: () => undefined,
  getPathFromState(state) {
    const below = countBelow(state);
    return window.location.pathname + (below > 0 ? `?${below}` : '');
  },
};

/** The browser's press that was answered last. What it does may leave screens by itself, also a moment after its handler. */
let answered: Event | undefined;

/** By how many places that press goes back in the history, as far as the browser tells. */
let leap = 1;

/** Screens that opened together have one place in the history, as an oven's page and the set-up above it. */
function leavesSeveral({ type, payload }: NavigationAction): boolean {
  if (type !== 'RESET' || leap > 1) return false;
  const open = navigationRef.getRootState()?.routes ?? [];
  const { routes = [] } = (payload ?? {}) as Partial<State>;
  return open.length - routes.length > 1 && routes.every(({ key }, index) => key === open[index]?.key);
}

interface Leaving {
  data: { action: NavigationAction };
  preventDefault(): void;
}

/**
 * For every stack. Before the browser's back button leaves a screen it does what a phone's does: it closes what lies over
 * the screen, or goes up a level in it. And it leaves one screen only. Buttons of the app itself leave at once.
 */
export const leaveListeners = {
  beforeRemove(event: Leaving) {
    const press = window.event;
    if (press?.type !== 'popstate' || press === answered) return;
    answered = press;
    if (pressBackButton()) event.preventDefault();
    else if (leavesSeveral(event.data.action)) {
      event.preventDefault();
      navigationRef.goBack();
    }
  },
};

/** Whether going back closes a screen, rather than changing the tab. */
function canLeaveScreen(state?: State): boolean {
  if (!state) return false;
  const { type, index = 0, routes } = state;
  return (type === 'stack' && index > 0) || canLeaveScreen(routes[index]?.state);
}

// A change of tabs leaves no screen. Newer browsers tell of the press beforehand, so that it does the same there.
window.navigation?.addEventListener('navigate', (event) => {
  const { navigationType, destination, userInitiated, cancelable } = event;
  const place = window.navigation.currentEntry?.index ?? 0;
  if (navigationType === 'traverse') leap = place - destination.index;
  const isBack = navigationType === 'traverse' && userInitiated && destination.index < place;
  if (!isBack || !cancelable || canLeaveScreen(navigationRef.getRootState())) return;
  if (pressBackButton()) event.preventDefault();
});
