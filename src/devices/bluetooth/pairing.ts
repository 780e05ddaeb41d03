import { cancelled, delay, put, type SagaGenerator, select } from 'typed-redux-saga';
import { APP_ERROR, APP_ERROR_MESSAGES, Errors } from '@/base/errors';
import { workerLog } from '@/base/log';
import { awaitOutcome } from '@/devices/protocol/commandOutcome';
import { getRequestId } from '@/devices/protocol/requestId';
import { bluetooth } from '@/platform/bluetooth';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { deviceSelector } from '@/state/device/selectors';
import type { Candidate } from './candidate';
import { askCentral } from './operations';

const PAIRING_LIMIT_MS = 40_000;
const BOND_PAUSE_MS = 500;

type Bond = 'known' | 'made' | 'denied' | 'failed' | 'hidden';

/** Android says so of a person who refuses, and of an appliance out of reach. */
const isDenial = (error: unknown) => /denied/i.test(String(error));

/** Only Android lets apps bond. iPhones do it themselves, at the first value that needs it, and don't tell. */
export function* bond(peripheralId: string): SagaGenerator<Bond> {
  let failure: Bond = 'hidden';
  let question: Promise<void> | undefined;
  try {
    const bonded = yield* askCentral(bluetooth.getBondedIds);
    if (bonded.includes(peripheralId)) return 'known';
    failure = 'failed';
    yield* askCentral(() => {
      question = bluetooth.createBond(peripheralId);
      return question;
    });
    yield* delay(BOND_PAUSE_MS);
    return 'made';
  } catch (error) {
    workerLog.warn('Bonding failed:', error);
    return failure === 'failed' && isDenial(error) ? 'denied' : failure;
  } finally {
    // The phone still asks, and the person may say yes to an appliance that nobody wants any more.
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

function* refuse({ request, deviceId }: Candidate): SagaGenerator<never> {
  yield* put(actions.disconnectAndTurnOffReconnect({ deviceId }));
  const { withDisplay, withoutDisplay } = PAIRING_REFUSED;
  const reason = request.peripheral.advertisingData?.has_display ? withDisplay : withoutDisplay;
  throw { code: APP_ERROR.UNAUTHENTICATED, ...reason };
}

/** Whether the two know each other. An iPhone doesn't tell, but the app wants an appliance back that it had. */
function* isPaired({ request, deviceId }: Candidate, bonded: Bond) {
  if (bonded !== 'hidden') return bonded === 'known' || bonded === 'made';
  return request.isReconnect || !!(yield* select(deviceSelector, { deviceId }))?.should_bt_reconnect;
}

/** A write that the appliance takes only from a paired phone: now the phone asks the person, if it has to. */
export function* provePairing(candidate: Candidate, bonded: Bond) {
  const { request, deviceId, peripheralId } = candidate;
  const { isReconnect, isManualReconnect: removeBond } = request;
  // It is in reach now, so the person who has just asked for it has said no. The write would only wait for a second no.
  if (bonded === 'denied' && !isReconnect) return yield* refuse(candidate);
  const requestId = getRequestId();
  yield* put(actions.write({ deviceId, updates: ['wifi_mode'], values: [1], requestId }));
  const outcome = yield* awaitOutcome({ deviceId, requestId }, PAIRING_LIMIT_MS);
  if (outcome && !outcome.error) return;

  const isConnected = yield* askCentral(() => bluetooth.isConnected(peripheralId));
  if (!outcome) {
    if (isConnected) {
      const shouldBtReconnectFromDisconnect = false;
      yield* put(actions.disconnect({ deviceId, peripheralId, shouldBtReconnectFromDisconnect, removeBond }));
    }
    throw { code: APP_ERROR.REQUEST_TIMED_OUT, message: APP_ERROR_MESSAGES.REQUEST_TIMED_OUT };
  }
  // A known appliance that went out of reach in this moment refuses nothing, and is still wanted back.
  if (!isConnected && (yield* isPaired(candidate, bonded))) throw Errors.ConnectionFailed();
  yield* refuse(candidate);
}
