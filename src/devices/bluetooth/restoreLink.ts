import { delay, put, race, type SagaGenerator } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { takeOutcome } from '@/state/access/outcome';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { getRecord } from './requestTarget';

const RESTORE_LIMIT_MS = 40_000;

interface Link {
  deviceId: string;
  /** The appliance is nobody's yet. */
  isOnboarding?: boolean;
}

/** Somebody went to the garden, or put Bluetooth off: a person who then goes on with an appliance wants its link back. */
export function* restoreLink({ deviceId, isOnboarding = false }: Link): SagaGenerator<void> {
  const { peripheral, is_bt_connected } = (yield* getRecord(deviceId)) ?? {};
  if (is_bt_connected || !peripheral?.id) return;
  yield* put(actions.connect({ peripheral, isOnboarding, isReconnect: !isOnboarding }));
  const { outcome } = yield* race({
    outcome: takeOutcome(actions.connectSuccess, actions.connectFailed, { deviceId }),
    timeout: delay(RESTORE_LIMIT_MS),
  });
  if (!outcome) throw Errors.RequestTimedOut();
  if (!outcome.succeeded) throw outcome.payload;
}
