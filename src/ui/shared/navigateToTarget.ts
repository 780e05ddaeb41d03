import { CommonActions, type NavigationState, type Route, StackActions } from '@react-navigation/native';
import { navigateAction, type RouteParams } from '@/navigation/navigateAction';
import { hasRoute, navigationRef } from '@/navigation/navigationService';
import type { RouteTarget } from '@/navigation/openPath';
import { SCREENS } from '@/navigation/screens';
import { dialogs } from '@/ui/shared/modal/dialogs';

/** Route parameters that say what a page is about. For a comment thread, only the ID of its first comment counts. */
const SUBJECT_PARAMS = ['deviceId', 'sessionId', 'probeAddress', 'recipeId', 'userId'];
const THREAD_PARAM = 'parentCommentId';

/** Whether a route already shows the target, for example the page of the same cook. */
export function isRouteAtTarget(
  route: Pick<Route<string>, 'name' | 'params'> | undefined,
  { name, params = {} }: RouteTarget,
) {
  if (route?.name !== name) return false;
  const shown = (route.params ?? {}) as RouteParams;
  const isSame = (id: string) => String(shown[id] ?? '') === String(params[id] ?? '');
  if (shown[THREAD_PARAM] || params[THREAD_PARAM]) return isSame(THREAD_PARAM);
  return SUBJECT_PARAMS.every((id) => !params[id] || isSame(id));
}

/** Pages without any user input. They replace each other, so that they don't pile up while several foods cook. */
const REPLACEABLE_PAGES: readonly string[] = [SCREENS.THERMOMETER_ACTIVE_COOK, SCREENS.OVEN_CONTROL];

const isReplaceable = ({ name }: { name: string }) => REPLACEABLE_PAGES.includes(name);

/** Returns the screen that a target opens inside of nested navigators. */
const getInnermostTarget = ({ name, params }: RouteTarget): RouteTarget =>
  typeof params?.screen === 'string'
    ? getInnermostTarget({ name: params.screen, params: params.params as RouteParams | undefined })
    : { name, params };

/**
 * Opens the page that a link, a notification or an alert leads to. Pages with unfinished user input stay below it, and
 * "Back" returns to them.
 */
export function navigateToTarget(target: RouteTarget): void {
  if (!navigationRef.isReady()) return;
  dialogs.hideForNavigation();
  const routes: readonly Route<string>[] = navigationRef.getRootState()?.routes ?? [];
  const last = routes.findLastIndex((route) => !isReplaceable(route));
  const isOverTabs = routes[last]?.name !== SCREENS.MAIN && routes.some(({ name }) => name === SCREENS.MAIN);
  const end = getInnermostTarget(target);
  // A navigation to the main tabs would close the pages above them. If possible, open the target's inner screen on top
  // instead.
  const { name, params } = isOverTabs && target.name === SCREENS.MAIN && hasRoute(end.name) ? end : target;
  const isTargetOpen = routes
    .slice(Math.max(last, 0))
    .some((route) => (isReplaceable(route) ? route.name === name : isRouteAtTarget(route, { name, params })));
  if (isTargetOpen || !isOverTabs) navigationRef.dispatch(navigateAction(name, params));
  else if (hasRoute(name)) {
    // Add the page to the routes directly. `push` would move an equal page up from below, and a browser's "Back" would
    // then skip the pages in between.
    const state = { ...navigationRef.getRootState(), routes: [...routes, { name, params }] };
    navigationRef.dispatch(CommonActions.reset({ ...state, index: routes.length } as NavigationState));
  } else navigationRef.dispatch(StackActions.push(name, params));
}
