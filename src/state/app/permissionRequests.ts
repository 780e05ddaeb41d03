import { request, requestNotifications as requestNotificationPermission } from '@/platform/permissions';
import type { NotificationOption, Permission } from '@/platform/permissions/types';
import { getStore } from '@/state/access/store';
import { appActionCreators } from './actions';

const REQUEST_MS = 60_000;

/**
 * Sets `requestingPermissions` while the system's permission dialog is open. The dialog puts the app in the background,
 * which would otherwise look as if the user had left the app.
 */
async function requestWithFlag<Answer>(openDialog: () => Promise<Answer>): Promise<Answer> {
  const { dispatch } = getStore();
  dispatch(appActionCreators.setRequestingPermissions());
  try {
    return await openDialog();
  } finally {
    // Clear the flag when the dialog closes. A user who then opens the phone's settings to change a refused permission
    // does leave the app.
    dispatch(appActionCreators.clearRequestingPermissions());
  }
}

export const requestPermission = (permission: Permission) => requestWithFlag(() => request(permission));

/** @public `request` is the name of the platform's own function. Developers who look for it find this version. */
export { requestPermission as request };

export const requestNotifications = (options: NotificationOption[]) =>
  requestWithFlag(() => requestNotificationPermission(options));

/**
 * Returns whether the app is in the background only because of a permission dialog. If it isn't, clears
 * `requestingPermissions`.
 */
export function checkRequestingPermissions(appState: string): boolean {
  const { dispatch, getState } = getStore();
  const { requestingPermissions } = getState().App;
  if (requestingPermissions === undefined) return false;
  if (appState === 'background' && Date.now() - requestingPermissions < REQUEST_MS) return true;
  dispatch(appActionCreators.clearRequestingPermissions());
  return false;
}
