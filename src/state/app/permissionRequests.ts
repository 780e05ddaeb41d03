import { request, requestNotifications as requestNotificationPermission } from '@/platform/permissions';
import type { NotificationOption, Permission } from '@/platform/permissions/types';
import { getStore } from '@/state/access/store';
import { appActionCreators } from './actions';

const REQUEST_MS = 60_000;

/**
 * The system's dialog puts the app in the background for as long as it is open. Both ways to ask therefore leave a
 * mark, by which the app knows that the person has not left.
 */
export async function requestPermission(permission: Permission) {
  getStore().dispatch(appActionCreators.setRequestingPermissions());
  return request(permission);
}

/** The phone's own name for it, so that whoever looks for that one finds the one with the mark. */
export { requestPermission as request };

export async function requestNotifications(options: NotificationOption[]) {
  getStore().dispatch(appActionCreators.setRequestingPermissions());
  return requestNotificationPermission(options);
}

/** Whether a change to this app state comes from a permission dialog. Any other change takes the mark away. */
export function checkRequestingPermissions(appState: string): boolean {
  const { dispatch, getState } = getStore();
  const { requestingPermissions } = getState().App;
  if (requestingPermissions === undefined) return false;
  if (appState === 'background' && Date.now() - requestingPermissions < REQUEST_MS) return true;
  dispatch(appActionCreators.clearRequestingPermissions());
  return false;
}
