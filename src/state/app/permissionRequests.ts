import { request, requestNotifications as requestNotificationPermission } from '@/platform/permissions';
import type { NotificationOption, Permission } from '@/platform/permissions/types';
import { getStore } from '@/state/access/store';
import { appActionCreators } from './actions';

const REQUEST_MS = 60_000;

/**
 * The system's dialog puts the app in the background for as long as it is open. Both ways to ask therefore leave a
 * mark meanwhile, by which the app knows that the person has not left.
 */
async function askWithMark<Answer>(ask: () => Promise<Answer>): Promise<Answer> {
  const { dispatch } = getStore();
  dispatch(appActionCreators.setRequestingPermissions());
  try {
    return await ask();
  } finally {
    // A person who refused for good goes to the phone's settings next, and comes back with news.
    dispatch(appActionCreators.clearRequestingPermissions());
  }
}

export const requestPermission = (permission: Permission) => askWithMark(() => request(permission));

/** @public The phone's own name for it, so that a developer who looks for that one finds the one with the mark. */
export { requestPermission as request };

export const requestNotifications = (options: NotificationOption[]) =>
  askWithMark(() => requestNotificationPermission(options));

/** Whether a change to this app state comes from a permission dialog. Any other change takes the mark away. */
export function checkRequestingPermissions(appState: string): boolean {
  const { dispatch, getState } = getStore();
  const { requestingPermissions } = getState().App;
  if (requestingPermissions === undefined) return false;
  if (appState === 'background' && Date.now() - requestingPermissions < REQUEST_MS) return true;
  dispatch(appActionCreators.clearRequestingPermissions());
  return false;
}
