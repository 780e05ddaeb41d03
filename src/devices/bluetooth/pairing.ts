import { cancelled, delay, put, type SagaGenerator, select } from 'typed-redux-saga';
import { APP_ERROR, APP_ERROR_MESSAGES, Errors } from '@/base/errors';
import { workerLog } from '@/base/log';
import { awaitOutcome } from '@/devices/protocol/commandOutcome';
import { getRequestId } from '@/devices/protocol/requestId';
import { bluetooth } from '@/platform/bluetooth';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { deviceSelector } from '@/state/device/selectors';
import type { Candidate } from './candidate';
import { runBluetoothOperation } from './operations';

const PAIRING_LIMIT_MS = 40_000;
const BOND_PAUSE_MS = 500;

type Bond = 'known' | 'made' | 'denied' | 'failed' | 'hidden';

/**
 * Whether the phone reports that pairing was denied. Android reports this if the user refuses, but also if the
 * appliance is out of reach.
 */
const isDenial = (error: unknown) => /denied/i.test(String(error));

/**
 * Pairs the phone with a peripheral. Only Android lets apps do this. An iPhone pairs by itself when the app first uses
 * a value that requires it, and doesn't report the result.
 */
export function* bond(peripheralId: string): SagaGenerator<Bond> {
  let failure: Bond = 'hidden';
  let question: Promise<void> | undefined;
  try {
    const bonded = yield* runBluetoothOperation(bluetooth.getBondedIds);
    if (bonded.includes(peripheralId)) return 'known';
    failure = 'failed';
    yield* runBluetoothOperation(() => {
      question = bluetooth.createBond(peripheralId);
      return question;
    });
    yield* delay(BOND_PAUSE_MS);
    return 'made';
  } catch (error) {
    workerLog.warn('Bonding failed:', error);
    return failure === 'failed' && isDenial(error) ? 'denied' : failure;
  } finally {
    // The attempt was cancelled while the phone still shows its pairing request. If the user accepts the request now,
    // remove the pairing again.
    if (yield* cancelled()) {
      question?.then(() => bluetooth.removeBond(peripheralId)).catch(() => {});
    }
  }
}

const PAIRING_REFUSED = {
  withDisplay: {
    message:
      "It's likely the pair code was not entered properly. Make sure you have selected the right appliance and try again.",
    translationKey: 'errors:bluetooth.wrongPairCode',
  },
  withoutDisplay: {
    message:
      'When the Bluetooth Pairing Request pops up, be sure to select Pair. If the problem persists, please turn the appliance off and on to restart it and try again.',
    translationKey: 'errors:bluetooth.pairingRefused',
  },
};

function* failPairing({ request, deviceId }: Candidate): SagaGenerator<never> {
  yield* put(actions.disconnectAndTurnOffReconnect({ deviceId }));
  const { withDisplay, withoutDisplay } = PAIRING_REFUSED;
  const reason = request.peripheral.advertisingData?.has_display ? withDisplay : withoutDisplay;
  throw { code: APP_ERROR.UNAUTHENTICATED, ...reason };
}

/**
 * Whether the phone and the appliance are paired. iPhones don't report this: there, an appliance that the app wants to
 * reconnect counts as paired.
 */
function* isPaired({ request, deviceId }: Candidate, bonded: Bond) {
  if (bonded !== 'hidden') return bonded === 'known' || bonded === 'made';
  return request.isReconnect || !!(yield* select(deviceSelector, { deviceId }))?.should_bt_reconnect;
}

/**
 * Writes a value that the appliance accepts only from paired phones. If necessary, the phone now asks the user to pair.
 */
export function* verifyPairing(candidate: Candidate, bonded: Bond) {
  const { request, deviceId, peripheralId } = candidate;
  const { isReconnect, isManualReconnect: removeBond } = request;
  // Don't write the value if the user has refused to pair, because that would only ask again. The appliance is
  // connected, so it wasn't just out of reach.
  if (bonded === 'denied' && !isReconnect) return yield* failPairing(candidate);
  const requestId = getRequestId();
  yield* put(actions.write({ deviceId, updates: ['wifi_mode'], values: [1], requestId }));
  const outcome = yield* awaitOutcome({ deviceId, requestId }, PAIRING_LIMIT_MS);
  if (outcome && !outcome.error) return;

  const isConnected = yield* runBluetoothOperation(() => bluetooth.isConnected(peripheralId));
  if (!outcome) {
    if (isConnected) {
      const shouldBtReconnectFromDisconnect = false;
      yield* put(actions.disconnect({ deviceId, peripheralId, shouldBtReconnectFromDisconnect, removeBond }));
    }
    throw { code: APP_ERROR.REQUEST_TIMED_OUT, message: APP_ERROR_MESSAGES.REQUEST_TIMED_OUT };
  }
  // If a known appliance has disconnected, it is just out of reach, and nobody has refused to pair. The app reconnects
  // it later.
  if (!isConnected && (yield* isPaired(candidate, bonded))) throw Errors.ConnectionFailed();
  yield* failPairing(candidate);
}
