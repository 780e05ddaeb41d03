import { CommonActions, type NavigationState, type Route, StackActions } from '@react-navigation/native';
import { navigateAction, type RouteParams } from '@/navigation/navigateAction';
import { hasRoute, navigationRef } from '@/navigation/navigationService';
import type { Target } from '@/navigation/openPath';
import { SCREENS } from '@/navigation/screens';
import { dialogs } from '@/ui/shared/modal/dialogs';

/** What a page may be about. A thread of comments has its first one's id, whatever else is told of it. */
const SUBJECTS = ['deviceId', 'sessionId', 'probeAddress', 'recipeId', 'userId'];
const THREAD = 'parentCommentId';

/** Whether a page is the target already: the same one about the same cook, for instance. */
export function isAt(
  route: Pick<Route<string>, 'name' | 'params'> | undefined,
  { name, params = {} }: Target,
) {
  if (route?.name !== name) return false;
  const shown = (route.params ?? {}) as RouteParams;
  const isSame = (id: string) => String(shown[id] ?? '') === String(params[id] ?? '');
  if (shown[THREAD] || params[THREAD]) return isSame(THREAD);
  return SUBJECTS.every((id) => !params[id] || isSame(id));
}

/** Nobody writes there, or sets something up. So they make way for each other, and don't pile up while several foods cook. */
const PASSING_PAGES: readonly string[] = [SCREENS.THERMOMETER_ACTIVE_COOK, SCREENS.OVEN_CONTROL];

const isPassing = ({ name }: { name: string }) => PASSING_PAGES.includes(name);

/** The screen at the end of the way through the navigators that hold it. */
const getEnd = ({ name, params }: Target): Target =>
  typeof params?.screen === 'string'
    ? getEnd({ name: params.screen, params: params.params as RouteParams | undefined })
    : { name, params };

/**
 * Leads somebody who follows a link, a notification or an alert. What they were writing or setting up stays below the page, and
 * "Back" returns there.
 */
export function lead(target: Target): void {
  if (!navigationRef.isReady()) return;
  dialogs.clearWay();
  const routes: readonly Route<string>[] = navigationRef.getRootState()?.routes ?? [];
  const last = routes.findLastIndex((route) => !isPassing(route));
  const isOverTabs = routes[last]?.name !== SCREENS.MAIN && routes.some(({ name }) => name === SCREENS.MAIN);
  const end = getEnd(target);
  // The way back into the tabs would take away what lies over them.
  const { name, params } = isOverTabs && target.name === SCREENS.MAIN && hasRoute(end.name) ? end : target;
  const isThere = routes
    .slice(Math.max(last, 0))
    .some((route) => (isPassing(route) ? route.name === name : isAt(route, { name, params })));
  if (isThere || !isOverTabs) navigationRef.dispatch(navigateAction(name, params));
  else if (hasRoute(name)) {
    // `push` would take the same page from further down, and a browser's "Back" would then lead past what lies between.
    const state = { ...navigationRef.getRootState(), routes: [...routes, { name, params }] };
    navigationRef.dispatch(CommonActions.reset({ ...state, index: routes.length } as NavigationState));
  } else navigationRef.dispatch(StackActions.push(name, params));
}
