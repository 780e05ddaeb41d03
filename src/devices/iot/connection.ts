import { call, delay, fork, put, race, type SagaGenerator, select, take } from 'typed-redux-saga';
import { OFFLINE_AFTER_MS } from '@/base/catalogue/reportIntervals';
import { Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { storeCloudDisconnection } from '@/devices/reconnections';
import { logEvent } from '@/platform/analytics';
import { sentryCaptureException } from '@/platform/crashReporting';
import { appActionCreators } from '@/state/app/actions';
import { cognitoExpiresAtSelector, cognitoIdSelector, userSelector } from '@/state/auth/selectors';
import { checkEmptyUser } from '@/state/auth/user';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import { retryUntilSuccess } from '@/state/network/retryUntilSuccess';
import { netInfoSelector } from '@/state/network/selectors';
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
import { handleIoTDisconnectionError, resetDropCount } from './exclusionSearch';
import type { IdentityLogin } from './identityPool';
import { asyncRefreshHandler } from './login';
import { keepClientAlive } from './ping';
import { queryAppliance } from './publish';
import { iotSession } from './session';
import { subscribeToAllDevices, unsubscribeToAllDevices } from './subscriptions';
import { loadMqttModule } from './TorvelAWSIoTProvider';

const RETRY_PAUSE_MS = 1000;
const LOGIN_PATIENCE_MS = 5000;
/**
 * Pause before the app tries to connect again by itself. Waiting until the user next opens the app isn't enough: it may
 * already be open on the kitchen counter, with an alert due.
 */
const REST_MS = 5 * 60_000;
/** Time without a connection after which the last readings no longer look current. Changing networks takes a moment. */
const DOUBT_AFTER_MS = 10_000;

/** State of one request to connect. The workers that watch the connection run until the next request. */
interface Attempt {
  phase: 'running' | 'linked' | 'failed' | 'resting';
}

let latestAttempt: Attempt | undefined;

export const isConnecting = () => latestAttempt?.phase === 'running';

/** Replaces the connection to the broker by one under a new client ID, and subscribes to all appliances again. */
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

/**
 * Waits for the client to recover after its connection has failed. Any message proves that it has a working connection.
 * If the client is connected, but no message arrives, the app connects again after a pause. While the client isn't
 * connected, it retries by itself, unless the user has no appliances to subscribe to. It can't connect before the first
 * login, so the app repeats that request until it succeeds.
 */
function* recover(attempt: Attempt) {
  if (!(yield* select(cognitoIdSelector))) {
    yield* retryUntilSuccess(() => getLogin(false));
    yield* put(wifiActionCreators.connectClient());
    return;
  }
  while (true) {
    const { message } = yield* race({
      message: take(wifiActionCreators.handlePubSubUpdate),
      pause: delay(REST_MS),
    });
    if (attempt.phase !== 'failed') return;
    if (message) break;
    if (getConnectionState() === 'Connected' || !iotSession.pubsub.isNeeded) {
      yield* put(wifiActionCreators.connectClient({ isRetry: true }));
      return;
    }
  }
  attempt.phase = 'linked';
  yield* put(wifiActionCreators.setWifiState({ clientStatus: ClientStatus.CONNECTED }));
}

/**
 * Checks the connection with a ping after the client has reconnected by itself. An open socket doesn't prove that
 * messages get through.
 */
function* verifyConnection(attempt: Attempt) {
  // The connection may start to work later without being replaced, so wait for its first message.
  if (!(yield* keepClientAlive({ retryNumber: 2 }))) return yield* recover(attempt);
  attempt.phase = 'linked';
  yield* put(wifiActionCreators.setWifiState({ clientStatus: ClientStatus.CONNECTED }));
}

/**
 * Stops using a connection that keeps breaking, and tries again after a pause. Meanwhile the status is `DISCONNECTED`,
 * so that the app uses Bluetooth where it can.
 */
function* rest(attempt: Attempt) {
  attempt.phase = 'resting';
  yield* put(wifiActionCreators.setWifiState({ clientStatus: ClientStatus.DISCONNECTED }));
  yield* unsubscribeToAllDevices();
  logEvent('client.wifi.subscribe_failed', { error: 'Maximum PubSub Reconnect Attempts Reached' });
  yield* delay(REST_MS);
  yield* put(wifiActionCreators.connectIotConnection());
}

/** The last state of the connection and when it began. Also kept from one attempt to the next. */
let previousState: ConnectionState | undefined;
let previousSince = 0;
let droppedAt = 0;

/** Waits until the connection has been down for this long. Returns false if it was restored meanwhile. */
function* isDownFor(limitMs: number): SagaGenerator<boolean> {
  const since = droppedAt;
  yield* delay(Math.max(0, since + limitMs - Date.now()));
  // If the connection has dropped again, the new outage is reported separately.
  return droppedAt === since && getConnectionState() === 'Disconnected';
}

/**
 * Reports a lost connection in two steps. First, readings no longer look current. Only after a longer outage, the phone
 * alerts the user itself, and commands no longer wait for the connection: the cloud's messages may still arrive.
 */
function* reportLoss(attempt: Attempt) {
  const hasAppliances = Object.keys(yield* select(uniqueDevicesSelector)).length > 0;
  if (!hasAppliances || !(yield* isDownFor(DOUBT_AFTER_MS)) || attempt.phase !== 'linked') return;
  // A phone without internet receives no messages of the cloud either, so there is nothing to wait for.
  if ((yield* select(netInfoSelector)).isInternetReachable !== false) {
    yield* put(wifiActionCreators.setWifiState({ isInDoubt: true }));
    if (!(yield* isDownFor(OFFLINE_AFTER_MS)) || attempt.phase !== 'linked') return;
  }
  attempt.phase = 'failed';
  yield* put(wifiActionCreators.setWifiState({ clientStatus: ClientStatus.DISCONNECTED }));
}

function* followState(state: ConnectionState, attempt: Attempt) {
  const previous = previousState;
  const lastedMs = Date.now() - previousSince;
  previousState = state;
  previousSince = Date.now();
  if (previous === 'Connected') droppedAt = Date.now();
  if (previous === 'Connecting' && state === 'Disconnected') yield* resetDropCount();
  const hasAppliances = Object.keys(yield* select(uniqueDevicesSelector)).length > 0;
  const { isActive: isSearching } = yield* select(exclusionStateSelector);
  const hasReconnected = previous === 'Connecting' && state === 'Connected';
  const isDrop = previous === 'Connected' && state !== 'Connected' && state !== 'Connecting';
  // Count only consecutive drops: a connection that has held for a while resets the number.
  const wasStable = previous === 'Connected' && lastedMs >= SUBSCRIPTION_SUCCESS_WINDOW;
  if (wasStable) yield* put(wifiActionCreators.setWifiState({ pubSubAutoReconnectCount: 0 }));
  const count = yield* select(pubSubAutoReconnectCountSelector);

  if (state === 'Disconnected') yield* fork(reportLoss, attempt);
  // Also check the connection after a shorter outage. Otherwise the readings would stay in doubt if no appliance sends a
  // message.
  const wasInDoubt = attempt.phase === 'linked' && Date.now() - droppedAt >= DOUBT_AFTER_MS;
  if (hasReconnected && (wasInDoubt || attempt.phase === 'failed')) yield* fork(verifyConnection, attempt);
  if (attempt.phase === 'resting') return;
  if (count >= MAX_PUBSUB_RECONNECT_ATTEMPTS) yield* fork(rest, attempt);
  else if (hasReconnected && hasAppliances) {
    if (!isSearching) yield* put(wifiActionCreators.setWifiState({ pubSubAutoReconnectCount: count + 1 }));
    // Check all appliances, because reports that they sent during the interruption are lost.
    storeCloudDisconnection();
    yield* put(wifiActionCreators.checkAllDevicesStatus());
  }
  // Change the client ID after the first drop. A running attempt to connect already does so.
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

/**
 * Fetches the login. A request may hang after a change of networks, so another one is sent after `patienceMs`, and the
 * first response counts. The pauses grow, so that a slow service doesn't get more and more requests.
 */
function* getLogin(force: boolean, patienceMs = LOGIN_PATIENCE_MS): SagaGenerator<IdentityLogin> {
  const { login, next } = yield* race({
    login: call(asyncRefreshHandler, force),
    next: call(function* () {
      yield* delay(patienceMs);
      return yield* getLogin(force, 2 * patienceMs);
    }),
  });
  return (login ?? next) as IdentityLogin;
}

function* signInAndSubscribe({ isFirstLaunch, isRetry, ...options }: ConnectRequest) {
  // Load the library while the login is being fetched. If this fails, the client tries again when it needs the library.
  loadMqttModule().catch(() => {});
  const login = yield* getLogin(Boolean(options.forceRefreshToken || isRetry));
  // Only unsubscribe now. The current connection may work, and the login may take long.
  yield* unsubscribeToAllDevices();
  const { user_id: userId } = yield* select(userSelector);
  yield* call(iotSession.federatedSignIn, {
    cognito_id: login.identity_id,
    cognito_token: login.cognito_token,
    userId,
    shouldUpdateEndpoint: options.shouldUpdateEndpoint || isFirstLaunch,
  });
  // Query the appliances before the connection is checked. The user may be waiting to see a cook, which somebody else
  // may have started.
  for (const deviceId of yield* subscribeToAllDevices()) yield* fork(queryAppliance, deviceId);
  if (!(yield* keepClientAlive({ retryNumber: 5 }))) {
    throw Errors.RequestFailed({ message: 'Failed to ping', translationKey: 'errors:wifi.failedToPing' });
  }
}

/**
 * Shows that the last readings may be old if the connection takes long, for example because the login hangs. Waits while
 * the previous connection still delivers messages.
 */
function* doubtReadings(attempt: Attempt) {
  let isSilent = false;
  while (!isSilent && attempt.phase === 'running') {
    const { message } = yield* race({
      message: take(wifiActionCreators.handlePubSubUpdate),
      silence: delay(OFFLINE_AFTER_MS),
    });
    isSilent = !message;
  }
  if (attempt.phase === 'running') yield* put(wifiActionCreators.setWifiState({ isInDoubt: true }));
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
 * Connects to the cloud, and retries once. The worker then continues to run, because it also watches the connection. A
 * new request cancels it.
 */
export function* connectClient({
  payload: request = {},
}: ReturnType<typeof wifiActionCreators.connectClient>) {
  const { isFirstLaunch, isRetry = false } = request;
  if (isRetry) yield* delay(RETRY_PAUSE_MS);
  if (checkEmptyUser(yield* select(userSelector))) return;

  // If the app had stopped reconnecting, reset the number of reconnections for the new request.
  if ((yield* select(pubSubAutoReconnectCountSelector)) >= MAX_PUBSUB_RECONNECT_ATTEMPTS) {
    yield* put(wifiActionCreators.setWifiState({ pubSubAutoReconnectCount: 0 }));
  }
  const attempt: Attempt = { phase: 'running' };
  latestAttempt = attempt;
  yield* fork(watchPubSubConnection, attempt);
  yield* fork(watchIoTOnDisconnect);
  yield* fork(doubtReadings, attempt);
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
    // From now on the client itself retries until it is connected.
    attempt.phase = 'failed';
    yield* fork(recover, attempt);
    yield* reconnectPubSubClient();
  }
}

/** Checks the connection when the user opens the app or the network returns. Connects again if necessary. */
export function* connectIotConnection() {
  try {
    yield* put(wifiActionCreators.setWifiState({ pubSubAutoReconnectCount: 0 }));
    if (checkEmptyUser(yield* select(userSelector))) return;
    // After a sign-in wait for the user's identity. The broker would close the connection because of a ping without it.
    if (isConnecting() && !(yield* select(cognitoIdSelector))) return;
    const state = getConnectionState();
    // Also connect again if the status is `DISCONNECTED`. Such a connection has no subscriptions, even if it is still
    // open for another purpose.
    const hasGivenUp = (yield* select(clientStatusSelector)) === ClientStatus.DISCONNECTED;
    const isDown = hasGivenUp || state === 'Disconnected' || state === 'ConnectionDisrupted';
    if (isDown || !(yield* keepClientAlive({ retryNumber: 2 }))) {
      yield* put(wifiActionCreators.connectClient({ forceRefreshToken: true }));
    }
  } catch (error) {
    workerLog.error('connectIotConnection error:', error);
  }
}
