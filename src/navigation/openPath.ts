import { getActionFromState, type InitialState } from '@react-navigation/native';
import { navigationLog } from '@/base/log';
import { DEEP_LINK_PREFIX, getStateFromUrl, linkingConfig } from './linkPaths';
import { navigateAction, type Params } from './navigateAction';
import { navigationRef } from './navigationService';

/** Goes to the screens that a link names. */
export function openLinkedState(state: InitialState | undefined): void {
  const action = state && getActionFromState(state, linkingConfig);
  if (action?.type !== 'NAVIGATE' || !navigationRef.isReady()) {
    navigationLog.info('Link ignored');
    return;
  }
  const { name, params } = action.payload as { name: string; params?: Params };
  navigationRef.dispatch(navigateAction(name, params));
}

/** Goes to a path inside the app, such as "devices/oven/5". */
export const openPath = (path: string): void =>
  openLinkedState(getStateFromUrl(DEEP_LINK_PREFIX + path.replace(/^\/+/, '')));
