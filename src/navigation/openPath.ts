import { getActionFromState, type InitialState } from '@react-navigation/native';
import { navigationLog } from '@/base/log';
import { DEEP_LINK_PREFIX, getStateFromUrl, linkingConfig } from './linkPaths';
import { navigateAction, type RouteParams } from './navigateAction';
import { navigationRef } from './navigationService';

interface Target {
  name: string;
  params?: RouteParams;
}

/** Goes to the screens that a link names. `choose` may send people elsewhere. */
export function openLinkedState(
  state: InitialState | undefined,
  choose = (target: Target): Target => target,
): void {
  const action = state && getActionFromState(state, linkingConfig);
  if (action?.type !== 'NAVIGATE' || !navigationRef.isReady()) {
    navigationLog.info('Link ignored');
    return;
  }
  const { name, params } = choose(action.payload as Target);
  navigationRef.dispatch(navigateAction(name, params));
}

/** Goes to a path inside the app, such as "devices/oven/5". */
export const openPath = (path: string): void =>
  openLinkedState(getStateFromUrl(DEEP_LINK_PREFIX + path.replace(/^\/+/, '')));
