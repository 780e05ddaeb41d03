import { getActionFromState, type InitialState } from '@react-navigation/native';
import { navigationLog } from '@/base/log';
import { DEEP_LINK_PREFIX, getStateFromUrl, linkingConfig } from './linkPaths';
import { navigateAction, type RouteParams } from './navigateAction';
import { navigationRef } from './navigationService';

export interface RouteTarget {
  name: string;
  params?: RouteParams;
}

/**
 * Opens the target of a link. By default, an existing screen of the same name is reused. Pass `navigateTo` to open the
 * target in another way.
 */
export function openLinkedState(
  state: InitialState | undefined,
  navigateTo = ({ name, params }: RouteTarget) => navigationRef.dispatch(navigateAction(name, params)),
): void {
  const action = state && getActionFromState(state, linkingConfig);
  if (action?.type !== 'NAVIGATE' || !navigationRef.isReady()) {
    navigationLog.info('Link ignored');
    return;
  }
  navigateTo(action.payload as RouteTarget);
}

/** Opens a path of the app, such as "devices/oven/5". */
export const openPath = (path: string): void =>
  openLinkedState(getStateFromUrl(DEEP_LINK_PREFIX + path.replace(/^\/+/, '')));
