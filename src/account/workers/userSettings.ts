import type { UnknownAction } from '@reduxjs/toolkit';
import { actionChannel, call, flush, put, race, select, take } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { workerLog } from '@/base/log';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { USERS_SERVICE } from '@/cloud/rest/users';
import { updateStoredUser } from '@/cloud/signedInUser/storedUser';
import { authActionCreators } from '@/state/auth/actions';
import { userSelector } from '@/state/auth/selectors';
import { getServiceFailure } from './failure';

function* loadUserSettings() {
  const { user_id } = yield* select(userSelector);
  const settings = yield* fetchApi({
    ...USERS_SERVICE,
    functionName: 'getUserSettings',
  });
  // An answer without a list says nothing; stored, it would read as no choices made.
  if (!Array.isArray(settings)) throw Errors.App.InvalidResponse;
  yield* updateStoredUser(user_id, { settings });
  return settings;
}

export function* getUserSettings() {
  try {
    // The answer to a change holds all settings, too, and an older one would undo it.
    yield* race([call(loadUserSettings), take(authActionCreators.updateUserSettings)]);
    yield* put(authActionCreators.getUserSettingsSuccess());
  } catch (error) {
    workerLog.error('getUserSettings error:', error);
    yield* put(authActionCreators.getUserSettingsFailed(getServiceFailure(error)));
  }
}

type Change = ReturnType<typeof authActionCreators.updateUserSettings>['payload'];

function* updateUserSettings(change: Change) {
  const { user_id, settings } = yield* select(userSelector);
  if (!user_id) throw Errors.Auth.UserNotFound;
  // The service replaces both groups, so what stays must be known.
  const [stored] = settings ?? (yield* loadUserSettings());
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
 * Each change writes all settings: two at once would undo each other, or arrive in the wrong order. What was asked for
 * meanwhile goes out together, and only the last outcome is told.
 */
export function* updateUserSettingsInTurn() {
  const changes = yield* actionChannel(authActionCreators.updateUserSettings);
  let waiting = [yield* take(changes)];
  while (true) {
    let outcome: UnknownAction = authActionCreators.updateUserSettingsSuccess();
    try {
      yield* updateUserSettings(Object.assign({}, ...waiting.map(({ payload }) => payload)));
    } catch (error) {
      workerLog.error('updateUserSettings error:', error);
      outcome = authActionCreators.updateUserSettingsFailed(getServiceFailure(error));
    }
    waiting = yield* flush(changes);
    if (waiting.length > 0) continue;
    yield* put(outcome);
    waiting = [yield* take(changes)];
  }
}
