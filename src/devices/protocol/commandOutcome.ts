import { delay, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { getPromiseError, type PromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { isOwnOutcome, takePayload, withMeta } from '@/state/access/outcome';
import { userIdSelector } from '@/state/auth/selectors';
import { commandCenterActionCreators, commandResponseKey } from '@/state/commandCenter/actions';
import { deviceCommandResponseSelector } from '@/state/commandCenter/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import { deviceNameSelector } from '@/state/device/selectors';
import { takeBackCommandFailure } from '@/ui/design/toast/showCommandFailure';
import type { Connectivity, ProtocolVersion, RequestId } from './types';

/**
 * By then the link has recorded what became of a command, however long it stood in the queue. A caller that gives up earlier
 * calls a command failed that the appliance may still carry out.
 */
export const LINK_LIMIT_MS = 25_000;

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
export function* awaitOutcome(own: { deviceId: string; requestId: RequestId }, limitMs = LINK_LIMIT_MS) {
  const { outcome } = yield* race({
    outcome: waitForCommandResponse(own.requestId, own.deviceId),
    timeout: delay(limitMs),
  });
  return outcome;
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
