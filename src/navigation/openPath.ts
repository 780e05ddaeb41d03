import { getActionFromState, type InitialState } from '@react-navigation/native';
import { navigationLog } from '@/base/log';
import { DEEP_LINK_PREFIX, getStateFromUrl, linkingConfig } from './linkPaths';
import { navigateAction, type RouteParams } from './navigateAction';
import { navigationRef } from './navigationService';

export interface Target {
  name: string;
  params?: RouteParams;
}

/** Goes to the screens that a link names. `go` may lead people there in another way, or elsewhere. */
export function openLinkedState(
  state: InitialState | undefined,
  go = ({ name, params }: Target) => navigationRef.dispatch(navigateAction(name, params)),
): void {
  const action = state && getActionFromState(state, linkingConfig);
  if (action?.type !== 'NAVIGATE' || !navigationRef.isReady()) {
    navigationLog.info('Link ignored');
    return;
  }
  go(action.payload as Target);
}

/** Goes to a path inside the app, such as "devices/oven/5". */
export const openPath = (path: string): void =>
  openLinkedState(getStateFromUrl(DEEP_LINK_PREFIX + path.replace(/^\/+/, '')));
