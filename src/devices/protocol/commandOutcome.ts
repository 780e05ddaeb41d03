import { delay, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { OPERATING_COMMAND } from '@/base/catalogue/cookerCodes';
import { Errors, getPromiseError, type PromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { backgroundDelay } from '@/state/access/backgroundDelay';
import { isOwnOutcome, takePayload, withMeta } from '@/state/access/outcome';
import { userIdSelector } from '@/state/auth/selectors';
import { commandCenterActionCreators, commandResponseKey } from '@/state/commandCenter/actions';
import { deviceCommandResponseSelector } from '@/state/commandCenter/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import { deviceNameSelector, deviceSelector } from '@/state/device/selectors';
import { processActionCreators } from '@/state/process/actions';
import { listReportedCookIds } from '@/state/process/listReportedCookIds';
import type { DecodedApplianceReport } from '@/state/process/types';
import { wifiActionCreators } from '@/state/wifi/actions';
import { hideCommandFailure } from '@/ui/design/toast/showCommandFailure';
import { CookingSessionCommand, DeviceGetCommand, type ProtocolAction } from './actions';
import type { Connectivity, Fields, ProtocolVersion, RequestId } from './types';

/*
 * Determines the outcome of commands. On a poor connection a response may take many seconds, and still counts. So the
 * app waits much longer for a response than it tries to send the command. Callers don't need time limits of their own.
 */

/**
 * Time after the user has pressed a button, in ms. If the appliance hasn't responded by then, the command has failed.
 */
export const COMMAND_LIMIT_MS = 25_000;

/**
 * Time after which the Bluetooth or cloud connection records the failure. It is slightly shorter, so that workers which
 * wait for the outcome still receive it.
 */
export const LINK_RESPONSE_LIMIT_MS = COMMAND_LIMIT_MS - 1000;

const COOKER_LIMIT_MS = 3000;

/**
 * Returns how long the app may try to send a command to a cooker, in ms. Later, the user would no longer expect it to
 * be carried out. The end of a cook may be sent for longer, because the cooker continues to heat.
 */
export const getSendLimitMs = (values: unknown[] = []): number =>
  values.some((value) => (value as Fields | undefined)?.action === OPERATING_COMMAND.CANCEL)
    ? LINK_RESPONSE_LIMIT_MS
    : COOKER_LIMIT_MS;

/**
 * Time limit for work that also waits for a connection, or consists of several commands. It is only a safeguard: such
 * work ends by itself before that.
 */
export const COMMAND_SEQUENCE_LIMIT_MS = 2 * COMMAND_LIMIT_MS;

/**
 * Time limits for queries, keyed by the protocol version. Most responses have arrived by then. After the same time the
 * buttons to end or pause a cook can be pressed again, so that the user can stop the heat.
 */
export const QUERY_LIMIT_MS: Readonly<Record<ProtocolVersion, number>> = { v1: 3000, v2: 5000, v3: 10_000 };

const queries: readonly string[] = Object.values(DeviceGetCommand);

/** Whether an action only reads something. Its command may be repeated, and nobody presses a button for it. */
export const isQuery = (action: ProtocolAction): boolean => queries.includes(action);

/** Returns how long an appliance may take to respond to this action. */
export const getResponseLimitMs = (action: ProtocolAction, version: ProtocolVersion): number =>
  isQuery(action) ? QUERY_LIMIT_MS[version] : COMMAND_LIMIT_MS;

/** Identifies a command. The last three fields are stored with its outcome. */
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

/** Converts an error to a plain object, because the store contains only those, and a caught error may be anything. */
const asRecord = (error: unknown) =>
  (error instanceof Error ? getPromiseError(error) : error) as PromiseError;

function getStatus({ loading, data, error }: CommandPhase) {
  if (error) return { loading: false, data: null, error: asRecord(error) };
  if (data) return { loading: false, data, error: null };
  if (loading) return { loading: true, data: null, error: null };
  return { loading: false, data, error: undefined };
}

/**
 * Records the status of a command, and notifies the workers that wait for its outcome. Ignores a status that is already
 * recorded: for hubs, both the link and the protocol report it.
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
  // Ignore an error if a report has already shown that the command was carried out. The error may only mean that the
  // response was lost, or that the appliance refused a second copy of the command.
  if (known?.data && status.error) return;
  yield* put(
    commandCenterActionCreators.addDeviceCommandResponse({
      requestId: commandResponseKey(requestId, deviceId),
      status: { ...status, action, protocolVersion, protocolType },
    }),
  );
  if (status.loading) return;
  // Notify after the status is recorded, because a waiting worker may read it at once.
  const outcome = deviceActionCreators.requestNotify({ requestId, ...status });
  yield* put(withMeta(outcome, { deviceId, requestId }));
}

/** Waits without a time limit for the outcome of a command. Pass `deviceId` if it is known. */
export const waitForCommandResponse = (requestId: RequestId, deviceId?: string) =>
  takePayload(
    deviceActionCreators.requestNotify,
    (outcome, action) => outcome.requestId === requestId && (!deviceId || isOwnOutcome(action, { deviceId })),
  );

/** Returns the outcome of a command, or undefined if there is none in time. */
export function* awaitOutcome(own: { deviceId: string; requestId: RequestId }, limitMs = COMMAND_LIMIT_MS) {
  const { outcome } = yield* race({
    outcome: waitForCommandResponse(own.requestId, own.deviceId),
    timeout: backgroundDelay(limitMs),
  });
  return outcome;
}

interface SentCommand {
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
 * Waits until a report shows that a command was carried out, because the response may get lost. After a start the
 * report must contain the cook. After an end it must not contain the cook any more. A report of the old state doesn't
 * mean a refusal: it may have been sent before the command arrived.
 */
function* awaitChange({ deviceId, action, payload = {} }: SentCommand): SagaGenerator<true> {
  const cook = String(payload.sessionId ?? payload.session_id ?? '');
  const known = yield* select(deviceSelector, { deviceId });
  const hadCook = !!listReportedCookIds({ device: known })?.includes(cook);
  const hasChanged = ({ device, session, sessions }: DecodedApplianceReport): boolean => {
    if (!hadCook && starts.includes(action)) {
      return (
        String(session?.session_id) === cook || !!listReportedCookIds({ device, sessions })?.includes(cook)
      );
    }
    // Accept the end of a cook only from ovens, in reports of their state. Only these reports always list all cooks.
    const isEnd = hadCook && action === CookingSessionCommand.cancelCook && !!device?.device_state;
    return isEnd && !listReportedCookIds({ device })?.includes(cook);
  };
  yield* takePayload(
    processActionCreators.notify,
    (report) => !!cook && report.deviceId === deviceId && hasChanged(report),
  );
  return true;
}

/**
 * Waits for an appliance's response, or for a report which shows that the command was carried out. If neither arrives
 * within the time limit, the result contains neither. Throws if the command couldn't be sent.
 */
export function* awaitResponseOrReport<Answer>(
  command: SentCommand,
  answer: SagaGenerator<Answer>,
  limitMs: number,
) {
  const { isUnsent, ...result } = yield* race({
    answer,
    isDone: awaitChange(command),
    isUnsent: takePayload(
      wifiActionCreators.publishFailed,
      ({ deviceId, requestId }) => deviceId === command.deviceId && requestId === command.requestId,
    ),
    timeout: delay(limitMs),
  });
  if (isUnsent) throw Errors.ConnectionFailed();
  return result;
}

/**
 * The last action that failed for each appliance, keyed by the appliance's ID. Doesn't include queries: the user isn't
 * informed about their failures.
 */
const lastFailures = new Map<string, string | undefined>();

/** Runs a command and records its result or its error. Records nothing if another user has signed in meanwhile. */
export function* runAndRecordCommand(
  command: CommandIdentity,
  protocolVersion: ProtocolVersion,
  run: () => SagaGenerator<unknown>,
): SagaGenerator<void> {
  const userId = yield* select(userIdSelector);
  try {
    const data = yield* run();
    if ((yield* select(userIdSelector)) !== userId) return;
    yield* commandRequestPromise({ ...command, protocolVersion, data });
    if (!command.action || lastFailures.get(command.deviceId) !== command.action) return;
    lastFailures.delete(command.deviceId);
    hideCommandFailure(yield* select(deviceNameSelector, command));
  } catch (error) {
    workerLog.error(`protocol ${protocolVersion.toUpperCase()} error:`, error);
    if ((yield* select(userIdSelector)) !== userId) return;
    if (!queries.includes(command.action ?? '')) lastFailures.set(command.deviceId, command.action);
    yield* commandRequestPromise({ ...command, protocolVersion, error });
  }
}
