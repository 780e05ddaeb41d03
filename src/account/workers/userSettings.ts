import { actionChannel, put, select, take } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { workerLog } from '@/base/log';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { UserApi } from '@/cloud/rest/users';
import { updateStoredUser } from '@/cloud/signedInUser/storedUser';
import { authActionCreators } from '@/state/auth/actions';
import { userSelector } from '@/state/auth/selectors';
import { getServiceFailure } from './failure';

function* loadUserSettings() {
  const { user_id, token } = yield* select(userSelector);
  const settings = yield* fetchApi({
    service: UserApi,
    prismaService: 'users',
    functionName: 'getUserSettings',
    serviceParams: { accessToken: token },
  });
  // An answer without a list says nothing; stored, it would read as no choices made.
  if (!Array.isArray(settings)) throw Errors.App.InvalidResponse;
  yield* updateStoredUser(user_id, { settings });
  return settings;
}

export function* getUserSettings() {
  try {
    yield* loadUserSettings();
    yield* put(authActionCreators.getUserSettingsSuccess());
  } catch (error) {
    workerLog.error('getUserSettings error:', error);
    yield* put(authActionCreators.getUserSettingsFailed(getServiceFailure(error)));
  }
}

function* updateUserSettings({ payload }: ReturnType<typeof authActionCreators.updateUserSettings>) {
  try {
    const { user_id, token, settings } = yield* select(userSelector);
    if (!user_id) throw Errors.Auth.UserNotFound;
    // The service replaces both groups, so the one that stays must be known.
    const [stored] = settings ?? (yield* loadUserSettings());
    const notifications = payload.notifications ?? stored?.notifications ?? {};
    const shopping = payload.shopping ?? stored?.shopping ?? {};
    const updated = yield* fetchApi({
      service: UserApi,
      prismaService: 'users',
      functionName: 'updateUserSettings',
      functionParams: [user_id, { notifications, shopping }],
      serviceParams: { accessToken: token },
    });
    yield* updateStoredUser(user_id, { settings: [updated] });
  } catch (error) {
    workerLog.error('updateUserSettings error:', error);
  }
}

/** Each change writes all settings: two at once would undo each other, or arrive in the wrong order. */
export function* updateUserSettingsInTurn() {
  const changes = yield* actionChannel(authActionCreators.updateUserSettings);
  while (true) yield* updateUserSettings(yield* take(changes));
}
