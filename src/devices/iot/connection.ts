import {
  call,
  delay,
  fork,
  join,
  put,
  race,
  type SagaGenerator,
  select,
  spawn,
  take,
} from 'typed-redux-saga';
import { Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { noteGap } from '@/devices/cooks/tracking/returns';
import { logEvent } from '@/platform/analytics';
import { sentryCaptureException } from '@/platform/crashReporting';
import { appActionCreators } from '@/state/app/actions';
import { cognitoExpiresAtSelector, cognitoIdSelector, userSelector } from '@/state/auth/selectors';
import { checkEmptyUser } from '@/state/auth/user';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import { wifiActionCreators } from '@/state/wifi/actions';
import { SUBSCRIPTION_SUCCESS_WINDOW } from '@/state/wifi/exclusion';
import {
  clientStatusSelector,
  exclusionStateSelector,
  pubSubAutoReconnectCountSelector,
} from '@/state/wifi/selectors';
import { ClientStatus, MAX_PUBSUB_RECONNECT_ATTEMPTS } from '@/state/wifi/types';
import { createIoTOnDisconnectChannel, createPubSubConnectionChannel } from './channels';
import { type ConnectionState, getConnectionState } from './connectionEvents';
import { forgetDrops, handleIoTDisconnectionError } from './exclusionSearch';
import type { IdentityLogin } from './identityPool';
import { asyncRefreshHandler } from './login';
import { keepClientAlive } from './ping';
import { askAppliance } from './publish';
import { iotSession } from './session';
import { subscribeToAllDevices, unsubscribeToAllDevices } from './subscriptions';
import { loadConnection } from './TorvelAWSIoTProvider';

const RETRY_PAUSE_MS = 1000;
const LOGIN_PATIENCE_MS = 5000;
/** After so long the app looks again by itself: the phone may lie open on the counter, and an alert may be due. */
const REST_MS = 5 * 60_000;
/** Changing from one network to another takes a moment, and is nothing to speak of. */
const LOST_AFTER_MS = 10_000;

/** What has become of a connect request; its watchers outlive it until the next. */
interface Attempt {
  phase: 'running' | 'linked' | 'failed' | 'resting';
}

let latestAttempt: Attempt | undefined;

export const isConnecting = () => latestAttempt?.phase === 'running';

/** Moves all subscriptions to a new client, in the name of the same identity. */
export function* reconnectPubSubClient() {
  try {
    yield* unsubscribeToAllDevices();
    const cognitoId = yield* select(cognitoIdSelector);
    if (cognitoId) yield* call(iotSession.reconnectIot, { cognitoId });
    yield* subscribeToAllDevices();
    yield* put(wifiActionCreators.setWifiState({ pubSubAutoReconnectCount: 0 }));
  } catch (error) {
    workerLog.error('reconnectPubSubClient error:', error);
  }
}

/** A person who sets an appliance up must not wait for the cloud. */
const SETUP_LIMIT_MS = 10_000;

/** The same, which goes on by itself when it takes long. */
export function* reconnectPubSubClientInTime() {
  const reconnecting = yield* spawn(reconnectPubSubClient);
  yield* race({ done: join(reconnecting), timeout: delay(SETUP_LIMIT_MS) });
}

/** The client came back by itself after the app had given up. An open socket alone proves nothing. */
function* proveLink(attempt: Attempt) {
  if (!(yield* keepClientAlive({ retryNumber: 2 }))) return;
  attempt.phase = 'linked';
  yield* put(wifiActionCreators.setWifiState({ clientStatus: ClientStatus.CONNECTED }));
}

/**
 * Both tries have failed, and the client goes on by itself. It may have a sound connection by now that nobody has
 * proved: any message does.
 */
function* recover(attempt: Attempt) {
  const { message } = yield* race({
    message: take(wifiActionCreators.handlePubSubUpdate),
    pause: delay(REST_MS),
  });
  if (attempt.phase !== 'failed') return;
  if (!message) {
    yield* put(wifiActionCreators.connectIotConnection());
    return;
  }
  attempt.phase = 'linked';
  yield* put(wifiActionCreators.setWifiState({ clientStatus: ClientStatus.CONNECTED }));
}

/** The link breaks again and again. Everybody is told that it is lost, so that they take other ways. */
function* rest(attempt: Attempt) {
  attempt.phase = 'resting';
  yield* put(wifiActionCreators.setWifiState({ clientStatus: ClientStatus.DISCONNECTED }));
  yield* unsubscribeToAllDevices();
  logEvent('client.wifi.subscribe_failed', { error: 'Maximum PubSub Reconnect Attempts Reached' });
  yield* delay(REST_MS);
  yield* put(wifiActionCreators.connectIotConnection());
}

/** The state before the latest one, also across attempts, and since when it lasted. */
let previousState: ConnectionState | undefined;
let previousSince = 0;
let droppedAt = 0;

function* followState(state: ConnectionState, attempt: Attempt) {
  const previous = previousState;
  const lastedMs = Date.now() - previousSince;
  previousState = state;
  previousSince = Date.now();
  if (previous === 'Connected') droppedAt = Date.now();
  if (previous === 'Connecting' && state === 'Disconnected') yield* forgetDrops();
  const hasAppliances = Object.keys(yield* select(uniqueDevicesSelector)).length > 0;
  const { isActive: isSearching } = yield* select(exclusionStateSelector);
  const isBack = previous === 'Connecting' && state === 'Connected';
  const isDrop = previous === 'Connected' && state !== 'Connected' && state !== 'Connecting';
  // Twenty drops in a row are a fault, twenty in a week are none.
  const wasSound = previous === 'Connected' && lastedMs >= SUBSCRIPTION_SUCCESS_WINDOW;
  if (wasSound) yield* put(wifiActionCreators.setWifiState({ pubSubAutoReconnectCount: 0 }));
  const count = yield* select(pubSubAutoReconnectCountSelector);

  const isLost = state === 'Disconnected' && Date.now() - droppedAt >= LOST_AFTER_MS;
  if (isLost && hasAppliances && attempt.phase === 'linked') {
    // People have to see that the link is lost, or they would take the last reading of a cook for a new one.
    attempt.phase = 'failed';
    yield* put(wifiActionCreators.setWifiState({ clientStatus: ClientStatus.DISCONNECTED }));
  }
  if (isBack && attempt.phase === 'failed') yield* fork(proveLink, attempt);
  if (attempt.phase === 'resting') return;
  if (count >= MAX_PUBSUB_RECONNECT_ATTEMPTS) yield* fork(rest, attempt);
  else if (isBack && hasAppliances) {
    if (!isSearching) yield* put(wifiActionCreators.setWifiState({ pubSubAutoReconnectCount: count + 1 }));
    // What appliances said meanwhile is lost.
    noteGap();
    yield* put(wifiActionCreators.checkAllDevicesStatus());
  }
  // An attempt under way makes a client of its own.
  const isFirstDrop = isDrop && count === 0 && !isSearching && attempt.phase !== 'running';
  if (isFirstDrop && hasAppliances) yield* reconnectPubSubClient();
}

function* watchPubSubConnection(attempt: Attempt) {
  const states = yield* call(createPubSubConnectionChannel);
  try {
    while (true) {
      const { connectionState } = yield* take(states);
      yield* followState(connectionState, attempt);
    }
  } catch (error) {
    workerLog.error('watchPubSubConnection error:', error);
    const { message = 'PubSub connection watcher disconnected' } = error as Partial<Error>;
    logEvent('client.wifi.subscribe_failed', { error: message });
  } finally {
    states.close();
  }
}

function* watchIoTOnDisconnect() {
  const drops = yield* call(createIoTOnDisconnectChannel);
  try {
    while (true) {
      const drop = yield* take(drops);
      yield* put(wifiActionCreators.handleIoTDisconnect(drop));
      yield* handleIoTDisconnectionError(drop);
    }
  } catch (error) {
    workerLog.error('watchIoTOnDisconnect error:', error);
  } finally {
    drops.close();
  }
}

type ConnectRequest = NonNullable<ReturnType<typeof wifiActionCreators.connectClient>['payload']>;

/** A request may hang, as the phone has changed its network meanwhile: another one goes out beside it, and the first answer counts. */
function* getLogin(force: boolean): SagaGenerator<IdentityLogin> {
  const { login, next } = yield* race({
    login: call(asyncRefreshHandler, force),
    next: call(function* () {
      yield* delay(LOGIN_PATIENCE_MS);
      return yield* getLogin(force);
    }),
  });
  return (login ?? next) as IdentityLogin;
}

function* signInAndSubscribe({ isFirstLaunch, isRetry, ...options }: ConnectRequest) {
  yield* unsubscribeToAllDevices();
  // Comes while the login is fetched. The code that needs it asks again.
  loadConnection().catch(() => {});
  const login = yield* getLogin(Boolean(options.forceRefreshToken || isRetry));
  const { user_id: userId } = yield* select(userSelector);
  yield* call(iotSession.signOut);
  yield* call(iotSession.federatedSignIn, {
    cognito_id: login.identity_id,
    cognito_token: login.cognito_token,
    userId,
    shouldUpdateEndpoint: options.shouldUpdateEndpoint || isFirstLaunch,
  });
  // Beside the proof of the link, and before the cloud says which appliances are there: a person who comes back for a cook,
  // which somebody else may have started, looks at the screen already.
  for (const deviceId of yield* subscribeToAllDevices()) yield* fork(askAppliance, deviceId);
  if (!(yield* keepClientAlive({ retryNumber: 5 }))) {
    throw Errors.RequestFailed({ message: 'Failed to ping', translationKey: 'errors:wifi.failedToPing' });
  }
}

function* reportFailure(error: unknown, isRetry: boolean) {
  const { message = 'connectClient failed' } = error as Partial<Error>;
  const expiresAt = yield* select(cognitoExpiresAtSelector);
  logEvent('client.wifi.connect_failed', { error: message });
  sentryCaptureException({
    error,
    tags: { functionName: 'wifiActions.connectClient' },
    extra: { isRetry, isTokenExpired: !expiresAt || Date.now() >= expiresAt },
  });
}

/**
 * Brings the link up, with one more try. It lives on until the next request, as its watchers keep the link. The latest
 * request wins.
 */
export function* connectClient({
  payload: request = {},
}: ReturnType<typeof wifiActionCreators.connectClient>) {
  const { isFirstLaunch, isRetry = false } = request;
  if (isRetry) yield* delay(RETRY_PAUSE_MS);
  if (checkEmptyUser(yield* select(userSelector))) return;

  // A caller that asks for the link after it was given up wants a whole new beginning.
  if ((yield* select(pubSubAutoReconnectCountSelector)) >= MAX_PUBSUB_RECONNECT_ATTEMPTS) {
    yield* put(wifiActionCreators.setWifiState({ pubSubAutoReconnectCount: 0 }));
  }
  const attempt: Attempt = { phase: 'running' };
  latestAttempt = attempt;
  yield* fork(watchPubSubConnection, attempt);
  yield* fork(watchIoTOnDisconnect);
  try {
    yield* signInAndSubscribe(request);
    attempt.phase = 'linked';
    yield* put(wifiActionCreators.setWifiState({ clientStatus: ClientStatus.CONNECTED }));
    yield* put(wifiActionCreators.connectClientSuccess());
    if (isFirstLaunch) yield* put(appActionCreators.removeUtmTags());
  } catch (error) {
    workerLog.error('connectClient error:', error);
    if (isRetry) {
      yield* put(wifiActionCreators.setWifiState({ clientStatus: ClientStatus.DISCONNECTED }));
      yield* put(wifiActionCreators.connectClientFailed(getPromiseError(error)));
    }
    yield* reportFailure(error, isRetry);
    if (!isRetry) {
      yield* put(wifiActionCreators.connectClient({ isRetry: true }));
      return;
    }
    // From now on the client itself tries, until the cloud is there again.
    attempt.phase = 'failed';
    yield* fork(recover, attempt);
    yield* reconnectPubSubClient();
  }
}

/** Verifies the link when the app or the network comes back. */
export function* connectIotConnection() {
  try {
    yield* put(wifiActionCreators.setWifiState({ pubSubAutoReconnectCount: 0 }));
    if (checkEmptyUser(yield* select(userSelector))) return;
    const state = getConnectionState();
    // A link that was given up has no subscriptions any more, even when somebody else keeps it connected.
    const isGivenUp = (yield* select(clientStatusSelector)) === ClientStatus.DISCONNECTED;
    const isDown = isGivenUp || state === 'Disconnected' || state === 'ConnectionDisrupted';
    if (isDown || !(yield* keepClientAlive({ retryNumber: 2 }))) {
      yield* put(wifiActionCreators.connectClient({ forceRefreshToken: true }));
    }
  } catch (error) {
    workerLog.error('connectIotConnection error:', error);
  }
}
