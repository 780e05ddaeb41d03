import { all, call, put, type SagaGenerator, select, take, takeLatest } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { workerLog } from '@/base/log';
import { getTokenExpiration } from '@/base/tokenExpiration';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { USERS_SERVICE, type UserClient, type UserClientBody } from '@/cloud/rest/users';
import { isStillSignedIn } from '@/cloud/signedInUser/storedUser';
import { i18n } from '@/i18n/i18n';
import { sentryCaptureException } from '@/platform/crashReporting';
import { formerClientStore } from '@/platform/credentials';
import { storage } from '@/platform/keyValue';
import { liveActivities } from '@/platform/liveActivities';
import { appActionCreators } from '@/state/app/actions';
import { deviceInfoSelector, notificationEnabledSelector } from '@/state/app/selectors';
import type { PhoneInfo } from '@/state/app/types';
import { tokenSelector, userSelector } from '@/state/auth/selectors';
import { checkEmptyUser } from '@/state/auth/user';
import { retryUntilSuccess } from '@/state/network/retryUntilSuccess';
import { notificationFCMTokenSelector } from '@/state/notification/selectors';
import { countryCodeSetting } from '@/state/settings/settings';
import { userClientActionCreators } from '@/state/userClient/actions';
import { clientIdSelector } from '@/state/userClient/selectors';
import { attempt } from './attempt';

interface PushTokens {
  notificationToken?: string;
  /** Token with which the cloud starts live activities on an iPhone. */
  pushToStartToken?: string;
}

export function createUserClientBody(phone: PhoneInfo, tokens: PushTokens): UserClientBody {
  return {
    device_id: phone.UNIQUE_ID ?? '',
    device_name: phone.DEVICE_NAME,
    brand: phone.BRAND,
    manufacturer: phone.MANUFACTURER,
    model_number: phone.MODEL,
    system_name: phone.SYSTEM_NAME,
    system_version: phone.SYSTEM_VERSION,
    app_version: phone.APP_VERSION,
    is_tablet: phone.IS_TABLET ?? false,
    notification_token: tokens.notificationToken || undefined,
    push_to_start_token: tokens.pushToStartToken || undefined,
    region: countryCodeSetting.appValue,
    language_code: i18n.language,
  };
}

function report(functionName: string, error: unknown): void {
  workerLog.error(`${functionName} error:`, error);
  sentryCaptureException({ error, tags: { functionName } });
}

/**
 * Returns the data about this phone once its id is known. Without the id, the service would confuse this phone with the
 * user's other phones.
 */
function* getPhoneInfo() {
  let phone = yield* select(deviceInfoSelector);
  while (!phone.UNIQUE_ID) {
    yield* take(appActionCreators.setAppState);
    phone = yield* select(deviceInfoSelector);
  }
  return phone;
}

function* getStorageKey(userId: string | undefined) {
  const { UNIQUE_ID } = yield* select(deviceInfoSelector);
  return `userClient.${userId}.${UNIQUE_ID}`;
}

/** Stores the client id, unless the user has signed out during the registration. */
function* setClientId(userId: string | undefined, clientId: string) {
  if (!(yield* isStillSignedIn(userId))) return;
  storage.set(yield* getStorageKey(userId), clientId);
  yield* put(userClientActionCreators.setClientId(clientId));
}

/**
 * Restores the stored client id, so that cooks started without a network also belong to this phone. Otherwise their
 * alerts wouldn't reach it.
 */
function* restoreClientId(userId: string | undefined) {
  const clientId = storage.getString(yield* getStorageKey(userId)) ?? '';
  yield* put(userClientActionCreators.setClientId(clientId));
}

/** Stores the result of a registration. `sentToken` is the push token that was sent with it. */
function* finish(userId: string | undefined, clientId: string, sentToken: string | undefined) {
  if (!(yield* isStillSignedIn(userId))) return;
  yield* setClientId(userId, clientId);
  // A push token that arrived during the registration couldn't be sent without a client id. Send it now.
  const notificationToken = yield* select(notificationFCMTokenSelector);
  if (!notificationToken || notificationToken === sentToken) return;
  yield* put(userClientActionCreators.updateUserClient({ clientId, notificationToken }));
}

function* createUserClient(phone: PhoneInfo) {
  const { user_id } = yield* select(userSelector);
  const notificationToken = yield* select(notificationFCMTokenSelector);
  const pushToStartToken = liveActivities.getPushToStartToken();
  const { client_id } = yield* fetchApi({
    ...USERS_SERVICE,
    functionName: 'createUserClient',
    functionParams: [createUserClientBody(phone, { notificationToken, pushToStartToken })],
  });
  if (!client_id) {
    throw Errors.App.InvalidResponse({
      message: 'No client_id returned from createUserClient',
      translationKey: 'errors:user.noClientIdReturned',
    });
  }
  yield* finish(user_id, client_id, notificationToken);
}

/**
 * Whether the service knows the phone's current language and region. The service writes its messages in this language.
 */
function checkLocale({ language_code = i18n.language, region = countryCodeSetting.appValue }: UserClient) {
  return language_code === i18n.language && region === countryCodeSetting.appValue;
}

/** Compares the service's record with this phone, and updates it if something has changed. */
function* compareUserClient(phone: PhoneInfo, client: UserClient & { client_id: string }) {
  const notificationToken = yield* select(notificationFCMTokenSelector);
  const pushToStartToken = liveActivities.getPushToStartToken();
  const isEnabled = yield* select(notificationEnabledSelector);
  const { client_id: clientId } = client;
  if (isEnabled) yield* setClientId((yield* select(userSelector)).user_id, clientId);
  const isCurrent =
    client.app_version === phone.APP_VERSION &&
    checkLocale(client) &&
    (client.notification_token ?? '') === notificationToken &&
    (!pushToStartToken || client.push_to_start_token === pushToStartToken);
  if (isEnabled && isCurrent) return;
  yield* put(userClientActionCreators.updateUserClient({ clientId, notificationToken, pushToStartToken }));
}

/**
 * Stores what is needed to stop the cloud from showing the user's cooks on this phone's lock screen after the sign-out.
 * The phone may be offline, and the app may close before it is online again.
 */
export function* queueLockScreenStop(): SagaGenerator<void> {
  const clientId = yield* select(clientIdSelector);
  const accessToken = yield* select(tokenSelector);
  if (!clientId || !accessToken || !liveActivities.getPushToStartToken()) return;
  yield* call(formerClientStore.write, { clientId, accessToken });
}

/** Removes the cooks from the lock screen, which the next user can see. */
export function* endLiveActivities(): SagaGenerator<void> {
  if (!liveActivities.isSupported) return;
  yield* all(liveActivities.getLiveActivities().map(({ id }) => call(liveActivities.end, id)));
}

/**
 * Tells the cloud to stop showing the previous user's cooks on the lock screen. Only possible while that user's token
 * is valid and nobody has signed in.
 */
function* sendLockScreenStop(): SagaGenerator<void> {
  const { clientId, accessToken } = (yield* call(formerClientStore.read)) ?? {};
  if (!clientId) return;
  const phone = yield* getPhoneInfo();
  const until = getTokenExpiration(accessToken) ?? 0;
  const body = { ...createUserClientBody(phone, {}), push_to_start_token: '' };
  if (Date.now() < until) {
    yield* retryUntilSuccess(
      () =>
        fetchApi({
          ...USERS_SERVICE,
          functionName: 'updateUserClient',
          functionParams: [clientId, body],
          serviceParams: { accessToken },
        }),
      {
        *isStillNeeded() {
          return Date.now() < until && checkEmptyUser(yield* select(userSelector));
        },
      },
    );
  }
  yield* call(formerClientStore.remove);
}

/**
 * Registers this installation with the account, or updates its registration. Alerts only reach registered
 * installations.
 */
function* handleUserClients() {
  if (checkEmptyUser(yield* select(userSelector))) {
    // End live activities again: the cloud may have started some before it knew of the sign-out.
    yield* attempt('endLiveActivities', endLiveActivities);
    yield* attempt('sendLockScreenStop', sendLockScreenStop);
    return;
  }
  const phone = yield* getPhoneInfo();
  const { user_id } = yield* select(userSelector);
  yield* restoreClientId(user_id);
  let step = 'handleUserClients';
  // Look for an existing client at each attempt: the last attempt may have created the client, and only the response
  // was lost.
  yield* retryUntilSuccess(
    function* () {
      const { data } = yield* fetchApi({
        ...USERS_SERVICE,
        functionName: 'getClients',
        functionParams: [phone.UNIQUE_ID],
      });
      if (!(yield* isStillSignedIn(user_id))) return;
      const client = data?.[0];
      if (client?.client_id) {
        yield* compareUserClient(phone, { ...client, client_id: client.client_id });
        return;
      }
      step = 'createUserClient';
      yield* createUserClient(phone);
    },
    { isStillNeeded: () => isStillSignedIn(user_id), onFailure: (error) => report(step, error) },
  );
}

function* updateUserClient({ payload }: ReturnType<typeof userClientActionCreators.updateUserClient>) {
  const { clientId } = payload;
  const phone = yield* getPhoneInfo();
  const { user_id } = yield* select(userSelector);
  yield* retryUntilSuccess(
    function* () {
      const pushToStartToken = payload.pushToStartToken || liveActivities.getPushToStartToken();
      const notificationToken = payload.notificationToken || (yield* select(notificationFCMTokenSelector));
      yield* fetchApi({
        ...USERS_SERVICE,
        functionName: 'updateUserClient',
        functionParams: [clientId, createUserClientBody(phone, { notificationToken, pushToStartToken })],
      });
      yield* finish(user_id, clientId, notificationToken);
    },
    {
      isStillNeeded: () => isStillSignedIn(user_id),
      onFailure: (error) => report('updateUserClient', error),
    },
  );
}

/**
 * Keeps this installation registered with the account, so that the cloud can send it messages. A new request replaces a
 * running one.
 */
export function* userClientSaga() {
  yield* takeLatest(userClientActionCreators.handleUserClients, handleUserClients);
  yield* takeLatest(userClientActionCreators.updateUserClient, updateUserClient);
}
