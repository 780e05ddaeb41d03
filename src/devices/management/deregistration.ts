import { delay, join, put, race, type SagaGenerator, select, spawn } from 'typed-redux-saga';
import { Errors, getPromiseError, type PromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { DEVICES_SERVICE } from '@/cloud/rest/devices';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { untilHeard } from '@/cloud/rest/untilHeard';
import { logEvent } from '@/platform/analytics';
import { AppConstants } from '@/platform/appConstants';
import { getStore } from '@/state/access/store';
import { storeAtOnce } from '@/state/access/storeAtOnce';
import { authActionCreators } from '@/state/auth/actions';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { removeAllSharedDevices } from './shares';

/** A person who has reset an appliance waits no longer for the account. */
const ACCOUNT_LIMIT_MS = 10_000;
/** So long the cloud may take for present what has gone without a word. */
const GOODBYE_MS = 3 * 60_000;

/** As analytics knows it. */
export type LeavingAppliance = {
  device_id: string;
  model_number?: string;
  is_factory_reset?: true;
};

/** Takes an appliance off the account. One that isn't on it any more has left it, too. */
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

/** When an appliance was reset that the account still has. Nothing once somebody has registered it anew on this phone. */
const getResetTime = (deviceId: string): number | undefined =>
  getStore().getState().Device.owedDeregistrations[deviceId];

/** One that was reset knows no Wi-Fi: it is in the cloud only where another phone has set it up since. */
function* isSetUpAgain(deviceId: string): SagaGenerator<boolean> {
  while (true) {
    const resetAt = getResetTime(deviceId);
    if (resetAt === undefined) return true;
    const passedMs = Date.now() - resetAt;
    // Nobody is so quick.
    if (passedMs < ACCOUNT_LIMIT_MS) return false;
    const [presence] = yield* fetchApi({
      ...DEVICES_SERVICE,
      functionName: 'iotThingSearchIndex',
      functionParams: [deviceId],
    });
    if (!presence?.connected || passedMs >= GOODBYE_MS) return !!presence?.connected;
    yield* delay(GOODBYE_MS - passedMs);
  }
}

/** Its shares end first, as only an owner can end them. */
function* leaveAccount(appliance: LeavingAppliance) {
  const { error } = yield* removeAllSharedDevices(appliance.device_id);
  const { code, default: message } = AppConstants.Error.Server;
  // Whatever it was, they are still owed.
  if (error) throw { code, message } satisfies PromiseError;
  if (getResetTime(appliance.device_id) !== undefined) yield* deregister(appliance);
}

/** The appliances that are being taken off the account. */
const underWay = new Set<string>();

/** Until the account has let it go, or the appliance is somebody's again. What the account refuses is asked of it again later. */
function* tellAccount(appliance: LeavingAppliance) {
  const { device_id: deviceId } = appliance;
  if (underWay.has(deviceId)) return;
  underWay.add(deviceId);
  try {
    const stays = yield* untilHeard(
      function* () {
        const isOwnAgain = yield* isSetUpAgain(deviceId);
        if (!isOwnAgain) yield* leaveAccount(appliance);
        return isOwnAgain;
      },
      { isWanted: () => getResetTime(deviceId) !== undefined },
    );
    yield* put(actions.settleDeregistration({ deviceId }));
    // Until now it was left out of the list.
    if (stays) yield* put(authActionCreators.syncUserDevices());
  } catch (error) {
    workerLog.error('An appliance that was reset stays on the account:', error);
  } finally {
    underWay.delete(deviceId);
  }
}

/**
 * Takes an appliance that was reset off the account, as soon as that can be done: it could neither be reset again nor say
 * anything any more. Never fails.
 */
export function* letGo(appliance: LeavingAppliance): SagaGenerator<void> {
  yield* put(actions.oweDeregistration({ deviceId: appliance.device_id, resetAt: Date.now() }));
  storeAtOnce();
  const telling = yield* spawn(tellAccount, appliance);
  yield* race({ isTold: join(telling), timeout: delay(ACCOUNT_LIMIT_MS) });
}

/** Goes on with what the account hasn't heard when the app was closed, or somebody had signed out. */
export function* letGoOfOwed(): SagaGenerator<void> {
  const owed = yield* select(({ Device }) => Device.owedDeregistrations);
  for (const device_id of Object.keys(owed)) {
    yield* spawn(tellAccount, { device_id, is_factory_reset: true } as const);
  }
}
