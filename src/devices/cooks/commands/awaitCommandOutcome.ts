import { type SagaGenerator, select } from 'typed-redux-saga';
import { isUnansweredError } from '@/devices/protocol/commandErrors';
import { awaitOutcome, commandRequestPromise } from '@/devices/protocol/commandOutcome';
import type { RequestId } from '@/devices/protocol/types';
import { getStore } from '@/state/access/store';
import { deviceCommandResponseSelector } from '@/state/commandCenter/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';

/**
 * Outcome of a command. `unknown` if the command failed or timed out, and the appliance doesn't respond to a query of
 * its state either.
 */
export type CommandOutcome = 'done' | 'refused' | 'unknown';

/**
 * Converts an appliance's answer about the changed value to an outcome. `isCarriedOut` is undefined if the appliance
 * hasn't answered.
 */
const toCommandOutcome = (isCarriedOut: boolean | undefined): CommandOutcome => {
  if (isCarriedOut === undefined) return 'unknown';
  return isCarriedOut ? 'done' : 'refused';
};

interface Sent {
  deviceId: string;
  requestId: RequestId;
}

/**
 * Returns a late answer, and waits for it if the command is still pending. That happens when the phone has slept: the
 * command may be sent only when the phone wakes up.
 */
function* awaitLateResponse(sent: Sent): SagaGenerator<{ error?: unknown } | undefined> {
  const status = yield* select(deviceCommandResponseSelector, sent);
  if (!status?.loading) return status?.error ? undefined : status;
  const outcome = yield* awaitOutcome(sent);
  // Record the command as completed, so that it isn't sent any more. Otherwise it could undo a newer change when the
  // phone wakes up.
  if (!outcome) yield* commandRequestPromise({ ...sent, data: {} });
  return outcome;
}

/**
 * Waits for the outcome of a command. After an error or a timeout, `checkState` queries whether the appliance has the
 * new value: the command may have worked although its response was lost, or another phone may have made the same
 * change.
 */
export function* awaitCommandOutcome(
  sent: Sent,
  checkState: () => SagaGenerator<boolean | undefined>,
): SagaGenerator<CommandOutcome> {
  const response = yield* awaitOutcome(sent);
  if (response && !response.error) return 'done';
  let result = toCommandOutcome(yield* checkState());
  const lateResponse = !response && result !== 'done' ? yield* awaitLateResponse(sent) : undefined;
  if (lateResponse) result = lateResponse.error ? toCommandOutcome(yield* checkState()) : 'done';
  const { error } = response ?? lateResponse ?? {};
  const isRefused = !!error && !isUnansweredError(error);
  return result === 'unknown' && isRefused ? 'refused' : result;
}

/** Decides from an appliance's state whether it has carried out a command. */
export type IsDone = (record: DeviceRecord) => boolean;

/**
 * Queries whether a cooker or an oven has carried out a command that failed or got no response. For use in views, which
 * can't run sagas.
 */
export async function checkFailedCommand(
  deviceId: string,
  isDone: IsDone | undefined,
): Promise<CommandOutcome> {
  const record = await getStore().dispatch(deviceActionCreators.readAppliancePromise({ deviceId }));
  return toCommandOutcome(record && !!isDone?.(record));
}
