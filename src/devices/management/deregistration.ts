import { delay, join, put, race, type SagaGenerator, select, spawn } from 'typed-redux-saga';
import { Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { DEVICES_SERVICE } from '@/cloud/rest/devices';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { untilHeard } from '@/cloud/rest/untilHeard';
import { logEvent } from '@/platform/analytics';
import { getStore } from '@/state/access/store';
import { storeAtOnce } from '@/state/access/storeAtOnce';
import { deviceActionCreators as actions } from '@/state/device/actions';

/** Whoever has reset an appliance waits no longer for the account. */
const ACCOUNT_LIMIT_MS = 10_000;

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

/** The appliances that are being taken off the account. */
const underWay = new Set<string>();

/** Until the account has let it go, or the appliance is somebody's again. What the account refuses is asked of it again later. */
function* tellAccount(appliance: LeavingAppliance) {
  const { device_id: deviceId } = appliance;
  const isWanted = () => deviceId in getStore().getState().Device.owedDeregistrations;
  if (underWay.has(deviceId)) return;
  underWay.add(deviceId);
  try {
    yield* untilHeard(() => deregister(appliance), { isWanted });
    yield* put(actions.settleDeregistration({ deviceId }));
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
  yield* put(actions.oweDeregistration({ deviceId: appliance.device_id }));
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
