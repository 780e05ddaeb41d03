import { delay, join, put, race, type SagaGenerator, select, spawn } from 'typed-redux-saga';
import { Errors, getPromiseError, type PromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { DEVICES_SERVICE } from '@/cloud/rest/devices';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { retryUntilDelivered } from '@/cloud/rest/retryUntilDelivered';
import { logEvent } from '@/platform/analytics';
import { AppConstants } from '@/platform/appConstants';
import { saveStateNow } from '@/state/access/saveStateNow';
import { getStore } from '@/state/access/store';
import { authActionCreators } from '@/state/auth/actions';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { removeAllSharedDevices } from './shares';

/**
 * How long a reset waits until the appliance is removed from the account, in ms. After that, the removal continues in
 * the background.
 */
const ACCOUNT_LIMIT_MS = 10_000;
/** How long the cloud may show an appliance as online after it has disconnected, in ms. */
const PRESENCE_DELAY_MS = 3 * 60_000;

/** An appliance that is leaving the account, with the names of the fields for analytics. */
export type LeavingAppliance = {
  device_id: string;
  model_number?: string;
  is_factory_reset?: true;
};

/** Removes an appliance from the account. Also succeeds if it was removed before. */
export function* deregister(appliance: LeavingAppliance): SagaGenerator<void> {
  const { device_id } = appliance;
  try {
    yield* fetchApi({
      ...DEVICES_SERVICE,
      functionName: 'deregisterDevice',
      functionParams: [{ device_id }],
    });
  } catch (error) {
    if (getPromiseError(error).code !== Errors.Forbidden.code) throw error;
    return;
  }
  logEvent('device.deregistered_success', appliance);
}

/**
 * Returns when an appliance was reset, in ms. Undefined if the appliance is no longer on the account, or was registered
 * again on this phone.
 */
const getResetTime = (deviceId: string): number | undefined =>
  getStore().getState().Device.owedDeregistrations[deviceId];

/**
 * Whether another phone has set up the appliance after its reset. Only then can the appliance be online, because a
 * reset deletes its Wi-Fi settings.
 */
function* isSetUpAgain(deviceId: string): SagaGenerator<boolean> {
  while (true) {
    const resetAt = getResetTime(deviceId);
    if (resetAt === undefined) return true;
    const passedMs = Date.now() - resetAt;
    // If the reset was only a moment ago, nobody can have set up the appliance again.
    if (passedMs < ACCOUNT_LIMIT_MS) return false;
    const [presence] = yield* fetchApi({
      ...DEVICES_SERVICE,
      functionName: 'iotThingSearchIndex',
      functionParams: [deviceId],
    });
    if (!presence?.connected || passedMs >= PRESENCE_DELAY_MS) return !!presence?.connected;
    yield* delay(PRESENCE_DELAY_MS - passedMs);
  }
}

/** Removes an appliance from the account. Ends its shares first, because only an owner can do that. */
function* removeWithShares(appliance: LeavingAppliance) {
  const { error } = yield* removeAllSharedDevices(appliance.device_id);
  const { code, default: message } = AppConstants.Error.Server;
  // Throw a server error whatever the reason was, so that the app tries again. The shares still have to be removed.
  if (error) throw { code, message } satisfies PromiseError;
  if (getResetTime(appliance.device_id) !== undefined) yield* deregister(appliance);
}

const runningRemovals = new Set<string>();

/**
 * Tries until the account has removed the appliance, or someone has set it up again. If the account refuses, the app
 * tries again when the user opens it next.
 */
function* removeFromAccount(appliance: LeavingAppliance) {
  const { device_id: deviceId } = appliance;
  if (runningRemovals.has(deviceId)) return;
  runningRemovals.add(deviceId);
  try {
    const stays = yield* retryUntilDelivered(
      function* () {
        const isOwnAgain = yield* isSetUpAgain(deviceId);
        if (!isOwnAgain) yield* removeWithShares(appliance);
        return isOwnAgain;
      },
      { isStillNeeded: () => getResetTime(deviceId) !== undefined },
    );
    yield* put(actions.removePendingDeregistration({ deviceId }));
    // Load the user's appliances again, because this one was hidden until now.
    if (stays) yield* put(authActionCreators.syncUserDevices());
  } catch (error) {
    workerLog.error('An appliance that was reset stays on the account:', error);
  } finally {
    runningRemovals.delete(deviceId);
  }
}

/**
 * Removes an appliance from the account after its reset, as soon as that is possible. The user can't repeat the reset,
 * because the appliance is offline now. Never throws.
 */
export function* removeAfterReset(appliance: LeavingAppliance): SagaGenerator<void> {
  yield* put(actions.addPendingDeregistration({ deviceId: appliance.device_id, resetAt: Date.now() }));
  saveStateNow();
  const removal = yield* spawn(removeFromAccount, appliance);
  yield* race({ isRemoved: join(removal), timeout: delay(ACCOUNT_LIMIT_MS) });
}

/** Continues removals that were interrupted when the app was closed or the user signed out. */
export function* resumePendingRemovals(): SagaGenerator<void> {
  const pendingRemovals = yield* select(({ Device }) => Device.owedDeregistrations);
  for (const device_id of Object.keys(pendingRemovals)) {
    yield* spawn(removeFromAccount, { device_id, is_factory_reset: true } as const);
  }
}
