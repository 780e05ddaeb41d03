import type { UnknownAction } from '@reduxjs/toolkit';
import { actionChannel, flush, put, race, select, take } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { workerLog } from '@/base/log';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { USERS_SERVICE } from '@/cloud/rest/users';
import { isStillSignedIn, updateStoredUser, whileSignedIn } from '@/cloud/signedInUser/storedUser';
import { authActionCreators } from '@/state/auth/actions';
import { pendingShopIdSelector, userSelector } from '@/state/auth/selectors';
import { retryUntilSuccess } from '@/state/network/retryUntilSuccess';
import { translateServiceError } from './translateServiceError';

function* loadUserSettings() {
  const { user_id } = yield* select(userSelector);
  const settings = yield* fetchApi({
    ...USERS_SERVICE,
    functionName: 'getUserSettings',
  });
  // Reject a response without a list. If stored, it would mean that the user has chosen nothing.
  if (!Array.isArray(settings)) throw Errors.App.InvalidResponse;
  yield* updateStoredUser(user_id, { settings });
  return settings;
}

function* loadOrReportFailure() {
  try {
    return yield* loadUserSettings();
  } catch (error) {
    yield* put(authActionCreators.getUserSettingsFailed(translateServiceError(error)));
    throw error;
  }
}

/** Waits until a change has ended. Returns whether it has succeeded. */
function* awaitSettingsOutcome() {
  const { updateUserSettingsSuccess, updateUserSettingsFailed } = authActionCreators;
  const { type } = yield* take([updateUserSettingsSuccess.type, updateUserSettingsFailed.type]);
  return type === updateUserSettingsSuccess.type;
}

/**
 * Requests the settings until the service answers. If a shop that the user has chosen wasn't saved, sends it again
 * afterwards.
 */
export function* getUserSettings() {
  const { user_id } = yield* select(userSelector);
  for (let isKnown = false; !isKnown; ) {
    const { change } = yield* race({
      answer: retryUntilSuccess(loadOrReportFailure, { isStillNeeded: () => isStillSignedIn(user_id) }),
      // Stop this request if the user changes a setting. The change loads all settings itself, and a late response to
      // this request would overwrite them.
      change: take(authActionCreators.updateUserSettings),
    });
    isKnown = !change || (yield* awaitSettingsOutcome());
  }
  yield* put(authActionCreators.getUserSettingsSuccess());
  const preferred_platform_id = yield* select(pendingShopIdSelector);
  if (preferred_platform_id) {
    yield* put(authActionCreators.updateUserSettings({ shopping: { preferred_platform_id } }));
  }
}

type Change = ReturnType<typeof authActionCreators.updateUserSettings>['payload'];

/** Merges several changes into one. Each contains only the settings that it changes. */
const mergeChanges = (changes: readonly Change[]): Change => ({
  notifications: Object.assign({}, ...changes.map(({ notifications }) => notifications)),
  shopping: changes.findLast(({ shopping }) => shopping)?.shopping,
});

function* updateUserSettings(change: Change) {
  const { user_id } = yield* select(userSelector);
  if (!user_id) throw Errors.Auth.UserNotFound;
  // Load the stored settings first. The service replaces all settings, and another phone may have changed those that
  // this change doesn't contain.
  const [stored] = yield* loadUserSettings();
  const notifications = { ...stored?.notifications, ...change.notifications };
  const shopping = change.shopping ?? stored?.shopping ?? {};
  const updated = yield* fetchApi({
    ...USERS_SERVICE,
    functionName: 'updateUserSettings',
    functionParams: [user_id, { notifications, shopping }],
  });
  yield* updateStoredUser(user_id, { settings: [updated] });
}

/**
 * Saves changes one after the other. Each request writes all settings, so simultaneous requests would overwrite each
 * other. Changes that arrive during a request are sent together in the next one. If the first request failed, its
 * changes are sent again with them. Only the last outcome is reported.
 */
export function* queueUserSettingsUpdates() {
  const changes = yield* actionChannel(authActionCreators.updateUserSettings);
  let waiting = [yield* take(changes)];
  while (true) {
    const { user_id } = yield* select(userSelector);
    let outcome: UnknownAction = authActionCreators.updateUserSettingsSuccess();
    try {
      yield* whileSignedIn(updateUserSettings(mergeChanges(waiting.map(({ payload }) => payload))));
      waiting = [];
    } catch (error) {
      workerLog.error('updateUserSettings error:', error);
      outcome = authActionCreators.updateUserSettingsFailed(translateServiceError(error));
    }
    const next = yield* flush(changes);
    // Drop waiting changes if the user has signed out: they must not affect the next user.
    if (next.length > 0 && (yield* isStillSignedIn(user_id))) {
      waiting = [...waiting, ...next];
      continue;
    }
    yield* put(outcome);
    waiting = [yield* take(changes)];
  }
}
