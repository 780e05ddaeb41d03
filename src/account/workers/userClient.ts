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
import { untilAnswered } from '@/state/network/untilAnswered';
import { notificationFCMTokenSelector } from '@/state/notification/selectors';
import { countryCodeSetting } from '@/state/settings/settings';
import { userClientActionCreators } from '@/state/userClient/actions';
import { clientIdSelector } from '@/state/userClient/selectors';
import { attempt } from './attempt';

interface PushTokens {
  notificationToken?: string;
  /** With it the cloud starts an iPhone's live activities. */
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

/** Without its id the service would take the user's other phones for this one, so its reading is waited for. */
function* getPhoneInfo() {
  let phone = yield* select(deviceInfoSelector);
  while (!phone.UNIQUE_ID) {
    yield* take(appActionCreators.setAppState);
    phone = yield* select(deviceInfoSelector);
  }
  return phone;
}

/** Where this installation keeps under which id the service knows it. */
function* getStorageKey(userId: string | undefined) {
  const { UNIQUE_ID } = yield* select(deviceInfoSelector);
  return `userClient.${userId}.${UNIQUE_ID}`;
}

/** A registration that ends after its user has signed out is not this installation's any more. */
function* setClientId(userId: string | undefined, clientId: string) {
  if (!(yield* isStillSignedIn(userId))) return;
  storage.set(yield* getStorageKey(userId), clientId);
  yield* put(userClientActionCreators.setClientId(clientId));
}

/** Far from any network, too, a cook that is started here has to be this phone's: else its alerts wouldn't find it. */
function* recallClientId(userId: string | undefined) {
  const clientId = storage.getString(yield* getStorageKey(userId)) ?? '';
  yield* put(userClientActionCreators.setClientId(clientId));
}

/** Ends a registration, which was sent with `sentToken`. */
function* finish(userId: string | undefined, clientId: string, sentToken: string | undefined) {
  if (!(yield* isStillSignedIn(userId))) return;
  yield* setClientId(userId, clientId);
  // While there was no client id, nobody could tell the cloud of a new address for push messages.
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

/** Messages come in the language that the service knows of. */
function checkLocale({ language_code = i18n.language, region = countryCodeSetting.appValue }: UserClient) {
  return language_code === i18n.language && region === countryCodeSetting.appValue;
}

/** What the service has to be told of a client that it knows. */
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
 * The cloud would go on opening the cooks of a person who leaves on this phone's lock screen. What tells it not to is kept, as the phone
 * may be offline, and close the app before it isn't.
 */
export function* oweLockScreen(): SagaGenerator<void> {
  const clientId = yield* select(clientIdSelector);
  const accessToken = yield* select(tokenSelector);
  if (!clientId || !accessToken || !liveActivities.getPushToStartToken()) return;
  yield* call(formerClientStore.write, { clientId, accessToken });
}

/** The next person sees the phone's lock screen. */
export function* endLiveActivities(): SagaGenerator<void> {
  if (!liveActivities.isSupported) return;
  yield* all(liveActivities.getLiveActivities().map(({ id }) => call(liveActivities.end, id)));
}

/** Tells the cloud that its person has left, while their token still holds and nobody has signed in. */
function* giveUpLockScreen(): SagaGenerator<void> {
  const { clientId, accessToken } = (yield* call(formerClientStore.read)) ?? {};
  if (!clientId) return;
  const phone = yield* getPhoneInfo();
  const until = getTokenExpiration(accessToken) ?? 0;
  const body = { ...createUserClientBody(phone, {}), push_to_start_token: '' };
  if (Date.now() < until) {
    yield* untilAnswered(
      () =>
        fetchApi({
          ...USERS_SERVICE,
          functionName: 'updateUserClient',
          functionParams: [clientId, body],
          serviceParams: { accessToken },
        }),
      {
        *isWanted() {
          return Date.now() < until && checkEmptyUser(yield* select(userSelector));
        },
      },
    );
  }
  yield* call(formerClientStore.remove);
}

/** Registers this installation, or brings its registration up to date. Without it no alert would find this phone. */
function* handleUserClients() {
  if (checkEmptyUser(yield* select(userSelector))) {
    // The cloud may have opened some since, while it didn't know.
    yield* attempt('endLiveActivities', endLiveActivities);
    yield* attempt('giveUpLockScreen', giveUpLockScreen);
    return;
  }
  const phone = yield* getPhoneInfo();
  const { user_id } = yield* select(userSelector);
  yield* recallClientId(user_id);
  let step = 'handleUserClients';
  // An answer may get lost: each try looks first whether the last one has made the client.
  yield* untilAnswered(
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
    { isWanted: () => isStillSignedIn(user_id), onFailure: (error) => report(step, error) },
  );
}

function* updateUserClient({ payload }: ReturnType<typeof userClientActionCreators.updateUserClient>) {
  const { clientId } = payload;
  const phone = yield* getPhoneInfo();
  const { user_id } = yield* select(userSelector);
  yield* untilAnswered(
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
    { isWanted: () => isStillSignedIn(user_id), onFailure: (error) => report('updateUserClient', error) },
  );
}

/** Keeps this installation registered with the account, as the cloud sends it messages. The latest request knows best. */
export function* userClientSaga() {
  yield* takeLatest(userClientActionCreators.handleUserClients, handleUserClients);
  yield* takeLatest(userClientActionCreators.updateUserClient, updateUserClient);
}
