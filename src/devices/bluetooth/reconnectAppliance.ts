import { delay, put, race, type SagaGenerator } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { takeOutcome } from '@/state/access/outcome';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { getBluetoothRecord } from './requestTarget';

const RESTORE_LIMIT_MS = 40_000;

interface Link {
  deviceId: string;
  /** Whether the appliance is still being set up, and therefore isn't on an account yet. */
  isOnboarding?: boolean;
}

/**
 * Reconnects an appliance that the user continues to use, for example after Bluetooth was off. Throws if that fails.
 */
export function* reconnectAppliance({ deviceId, isOnboarding = false }: Link): SagaGenerator<void> {
  const { peripheral, is_bt_connected } = (yield* getBluetoothRecord(deviceId)) ?? {};
  if (is_bt_connected || !peripheral?.id) return;
  yield* put(actions.connect({ peripheral, isOnboarding, isReconnect: !isOnboarding }));
  const { outcome } = yield* race({
    outcome: takeOutcome(actions.connectSuccess, actions.connectFailed, { deviceId }),
    timeout: delay(RESTORE_LIMIT_MS),
  });
  if (!outcome) throw Errors.RequestTimedOut();
  if (!outcome.succeeded) throw outcome.payload;
}
