import { delay, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { OPERATING_COMMAND } from '@/base/catalogue/cookerCodes';
import { Errors, getPromiseError, type PromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { isOwnOutcome, takePayload, withMeta } from '@/state/access/outcome';
import { passTime } from '@/state/access/passTime';
import { userIdSelector } from '@/state/auth/selectors';
import { commandCenterActionCreators, commandResponseKey } from '@/state/commandCenter/actions';
import { deviceCommandResponseSelector } from '@/state/commandCenter/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import { deviceNameSelector, deviceSelector } from '@/state/device/selectors';
import { processActionCreators } from '@/state/process/actions';
import { listCooks } from '@/state/process/listCooks';
import type { ApplianceUpdate } from '@/state/process/types';
import { wifiActionCreators } from '@/state/wifi/actions';
import { takeBackCommandFailure } from '@/ui/design/toast/showCommandFailure';
import { CookingSessionCommand, DeviceGetCommand, type ProtocolAction } from './actions';
import type { Connectivity, Fields, ProtocolVersion, RequestId } from './types';

/*
 * What becomes of an order. Its answer takes a moment, or many seconds where the line is poor, and a late one is an answer: so an order
 * that isn't sent any more has long not failed yet. Callers have no limits of their own.
 */

/** An order has failed when its appliance has said nothing of it for so long since the press. */
export const ORDER_LIMIT_MS = 25_000;

/** The link records that a little earlier, for those who wait for it. */
export const SILENCE_MS = ORDER_LIMIT_MS - 1000;

const COOKER_LIMIT_MS = 3000;

/**
 * An order that hasn't left the phone by then never will: a cooker would carry it out when nobody expects that any more. For the end of a
 * cook people wait, as the pot heats on.
 */
export const getSendLimitMs = (values: unknown[] = []): number =>
  values.some((value) => (value as Fields | undefined)?.action === OPERATING_COMMAND.CANCEL)
    ? SILENCE_MS
    : COOKER_LIMIT_MS;

/** For what waits for the way to the appliance as well, or for more than one order: it ends by itself before that. */
export const WORK_LIMIT_MS = 2 * ORDER_LIMIT_MS;

/**
 * Most have answered by then. A question is given up, and what ends or pauses a cook can be pressed again: people have to be able to do
 * something about the heat.
 */
export const PATIENCE_MS: Readonly<Record<ProtocolVersion, number>> = { v1: 3000, v2: 5000, v3: 10_000 };

const questions: readonly string[] = Object.values(DeviceGetCommand);

/** How long an appliance may take to say something to this. */
export const getLimitMs = (action: ProtocolAction, version: ProtocolVersion): number =>
  questions.includes(action) ? PATIENCE_MS[version] : ORDER_LIMIT_MS;

/** Whose outcome it is, and what is kept beside it. */
export interface CommandIdentity {
  deviceId: string;
  requestId?: RequestId;
  action?: string;
  protocolVersion?: ProtocolVersion;
  protocolType?: Connectivity;
}

interface CommandPhase {
  loading?: boolean;
  data?: unknown;
  error?: unknown;
}

/** The store keeps plain records, and what was caught may be an error of any kind. */
const asRecord = (error: unknown) =>
  (error instanceof Error ? getPromiseError(error) : error) as PromiseError;

function getStatus({ loading, data, error }: CommandPhase) {
  if (error) return { loading: false, data: null, error: asRecord(error) };
  if (data) return { loading: false, data, error: null };
  if (loading) return { loading: true, data: null, error: null };
  return { loading: false, data, error: undefined };
}

/**
 * Records how a command stands, and tells those who wait for its outcome. A hub's protocol says once more what its link has recorded,
 * which is no news.
 */
export function* commandRequestPromise({
  deviceId,
  requestId,
  action,
  protocolVersion,
  protocolType,
  ...phase
}: CommandIdentity & CommandPhase): SagaGenerator<void> {
  if (!requestId) return;
  const status = getStatus(phase);
  const known = yield* select(deviceCommandResponseSelector, { requestId, deviceId });
  if (known?.loading === status.loading && known.data === status.data && known.error === status.error) return;
  // A report has shown it as done. Its answer may get lost all the same, or be about an order that came twice.
  if (known?.data && status.error) return;
  yield* put(
    commandCenterActionCreators.addDeviceCommandResponse({
      requestId: commandResponseKey(requestId, deviceId),
      status: { ...status, action, protocolVersion, protocolType },
    }),
  );
  if (status.loading) return;
  // After the record, which a waiting caller may read at once.
  const outcome = deviceActionCreators.requestNotify({ requestId, ...status });
  yield* put(withMeta(outcome, { deviceId, requestId }));
}

/** Waits without end for the outcome of a command; name the appliance where it is known. */
export const waitForCommandResponse = (requestId: RequestId, deviceId?: string) =>
  takePayload(
    deviceActionCreators.requestNotify,
    (outcome, action) => outcome.requestId === requestId && (!deviceId || isOwnOutcome(action, { deviceId })),
  );

/** The outcome of an appliance's command; nothing when none came in time. */
export function* awaitOutcome(own: { deviceId: string; requestId: RequestId }, limitMs = ORDER_LIMIT_MS) {
  const { outcome } = yield* race({
    outcome: waitForCommandResponse(own.requestId, own.deviceId),
    timeout: passTime(limitMs),
  });
  return outcome;
}

interface Order {
  deviceId: string;
  requestId: RequestId;
  action?: ProtocolAction;
  payload?: Fields;
}

const starts: readonly (ProtocolAction | undefined)[] = [
  CookingSessionCommand.startCook,
  CookingSessionCommand.replaceCook,
];

/**
 * Ends when a report shows that an order is carried out, as its answer may get lost: since then the appliance has the cook, or has it no
 * more. One that shows how things were before is no refusal: it may have left before the order came.
 */
function* awaitChange({ deviceId, action, payload = {} }: Order): SagaGenerator<true> {
  const cook = String(payload.sessionId ?? payload.session_id ?? '');
  const known = yield* select(deviceSelector, { deviceId });
  const wasThere = !!listCooks({ device: known })?.includes(cook);
  const hasChanged = ({ device, session, sessions }: ApplianceUpdate): boolean => {
    if (!wasThere && starts.includes(action)) {
      return String(session?.session_id) === cook || !!listCooks({ device, sessions })?.includes(cook);
    }
    // Only ovens name all of their cooks whenever they say how they are.
    const isEnd = wasThere && action === CookingSessionCommand.cancelCook && !!device?.device_state;
    return isEnd && !listCooks({ device })?.includes(cook);
  };
  yield* takePayload(
    processActionCreators.notify,
    (report) => !!cook && report.deviceId === deviceId && hasChanged(report),
  );
  return true;
}

/**
 * Waits for an appliance's word on an order: its answer, or a report that shows it as done. Gives neither when nothing came in time, and
 * throws when the order never left the phone.
 */
export function* awaitWord<Answer>(order: Order, answer: SagaGenerator<Answer>, limitMs: number) {
  const { isUnsent, ...word } = yield* race({
    answer,
    isDone: awaitChange(order),
    isUnsent: takePayload(
      wifiActionCreators.publishFailed,
      ({ deviceId, requestId }) => deviceId === order.deviceId && requestId === order.requestId,
    ),
    timeout: delay(limitMs),
  });
  if (isUnsent) throw Errors.ConnectionFailed();
  return word;
}

/** What each appliance has last refused, by its id. */
const refused = new Map<string, string | undefined>();

/** Runs a command and records what it returns, or how it failed. The next account on the phone doesn't wait for it. */
export function* recordOutcome(
  command: CommandIdentity,
  protocolVersion: ProtocolVersion,
  run: () => SagaGenerator<unknown>,
): SagaGenerator<void> {
  const userId = yield* select(userIdSelector);
  try {
    const data = yield* run();
    if ((yield* select(userIdSelector)) !== userId) return;
    yield* commandRequestPromise({ ...command, protocolVersion, data });
    if (!command.action || refused.get(command.deviceId) !== command.action) return;
    refused.delete(command.deviceId);
    takeBackCommandFailure(yield* select(deviceNameSelector, command));
  } catch (error) {
    workerLog.error(`protocol ${protocolVersion.toUpperCase()} error:`, error);
    if ((yield* select(userIdSelector)) !== userId) return;
    refused.set(command.deviceId, command.action);
    yield* commandRequestPromise({ ...command, protocolVersion, error });
  }
}
