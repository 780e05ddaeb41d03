import type { UnknownAction } from '@reduxjs/toolkit';
import { actionChannel, flush, put, race, select, take } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { workerLog } from '@/base/log';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { USERS_SERVICE } from '@/cloud/rest/users';
import { isStillSignedIn, updateStoredUser, whileSignedIn } from '@/cloud/signedInUser/storedUser';
import { authActionCreators } from '@/state/auth/actions';
import { owedShopIdSelector, userSelector } from '@/state/auth/selectors';
import { untilAnswered } from '@/state/network/untilAnswered';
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

function* loadOrTellFailure() {
  try {
    return yield* loadUserSettings();
  } catch (error) {
    yield* put(authActionCreators.getUserSettingsFailed(getServiceFailure(error)));
    throw error;
  }
}

/** Waits for the end of a change. */
function* hasSucceeded() {
  const { updateUserSettingsSuccess, updateUserSettingsFailed } = authActionCreators;
  const { type } = yield* take([updateUserSettingsSuccess.type, updateUserSettingsFailed.type]);
  return type === updateUserSettingsSuccess.type;
}

/**
 * Until they are there nobody can say what the person has chosen, so they are asked for again after a failure. A shop that the
 * service has refused to remember is told again then.
 */
export function* getUserSettings() {
  const { user_id } = yield* select(userSelector);
  for (let isKnown = false; !isKnown; ) {
    const { change } = yield* race({
      answer: untilAnswered(loadOrTellFailure, { isWanted: () => isStillSignedIn(user_id) }),
      // Its answer holds all settings, too, and an older one would undo it.
      change: take(authActionCreators.updateUserSettings),
    });
    isKnown = !change || (yield* hasSucceeded());
  }
  yield* put(authActionCreators.getUserSettingsSuccess());
  const preferred_platform_id = yield* select(owedShopIdSelector);
  if (preferred_platform_id) {
    yield* put(authActionCreators.updateUserSettings({ shopping: { preferred_platform_id } }));
  }
}

type Change = ReturnType<typeof authActionCreators.updateUserSettings>['payload'];

/** Several changes as one: each names only what it is about. */
const join = (changes: readonly Change[]): Change => ({
  notifications: Object.assign({}, ...changes.map(({ notifications }) => notifications)),
  shopping: changes.findLast(({ shopping }) => shopping)?.shopping,
});

function* updateUserSettings(change: Change) {
  const { user_id } = yield* select(userSelector);
  if (!user_id) throw Errors.Auth.UserNotFound;
  // The service replaces both groups. What this phone knows of the other choices may be older than another phone's.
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
 * Each change writes all settings: two at once would undo each other, or arrive in the wrong order. What was asked for
 * meanwhile goes out together, with what has just failed, and only the last outcome is told.
 */
export function* updateUserSettingsInTurn() {
  const changes = yield* actionChannel(authActionCreators.updateUserSettings);
  let waiting = [yield* take(changes)];
  while (true) {
    const { user_id } = yield* select(userSelector);
    let outcome: UnknownAction = authActionCreators.updateUserSettingsSuccess();
    try {
      yield* whileSignedIn(updateUserSettings(join(waiting.map(({ payload }) => payload))));
      waiting = [];
    } catch (error) {
      workerLog.error('updateUserSettings error:', error);
      outcome = authActionCreators.updateUserSettingsFailed(getServiceFailure(error));
    }
    const next = yield* flush(changes);
    // What somebody still wanted when they left is not the next person's choice.
    if (next.length > 0 && (yield* isStillSignedIn(user_id))) {
      waiting = [...waiting, ...next];
      continue;
    }
    yield* put(outcome);
    waiting = [yield* take(changes)];
  }
}
