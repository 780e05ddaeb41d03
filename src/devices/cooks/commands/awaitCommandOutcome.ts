import { delay, race, type SagaGenerator, select } from 'typed-redux-saga';
import { isUnansweredError } from '@/devices/protocol/commandErrors';
import { awaitOutcome, COMMAND_LIMIT_MS, waitForCommandResponse } from '@/devices/protocol/commandOutcome';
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
 * Converts an appliance's answer about the changed value to an outcome. `isAsWished` is undefined if the appliance
 * hasn't answered.
 */
const toCommandOutcome = (isAsWished: boolean | undefined): CommandOutcome => {
  if (isAsWished === undefined) return 'unknown';
  return isAsWished ? 'done' : 'refused';
};

interface Sent {
  deviceId: string;
  requestId: RequestId;
}

/**
 * Waits for a late answer, if the command is still pending. That happens when the phone has slept: the command's time
 * limit doesn't run then, and the command itself may be sent only when the phone wakes up.
 */
function* awaitLateResponse(sent: Sent) {
  if (!(yield* select(deviceCommandResponseSelector, sent))?.loading) return undefined;
  const { outcome } = yield* race({
    outcome: waitForCommandResponse(sent.requestId, sent.deviceId),
    silence: delay(COMMAND_LIMIT_MS),
  });
  return outcome;
}

/**
 * Waits for the outcome of a command. After an error or a timeout, `checkState` queries whether the appliance has the new
 * value: the command may have worked although its response was lost, or another phone may have made the same change.
 */
export function* awaitCommandOutcome(
  sent: Sent,
  checkState: () => SagaGenerator<boolean | undefined>,
): SagaGenerator<CommandOutcome> {
  let outcome = yield* awaitOutcome(sent);
  if (outcome && !outcome.error) return 'done';
  let result = toCommandOutcome(yield* checkState());
  if (!outcome && result !== 'done') {
    outcome = yield* awaitLateResponse(sent);
    if (outcome) result = outcome.error ? toCommandOutcome(yield* checkState()) : 'done';
  }
  const isRefused = !!outcome && !isUnansweredError(outcome.error);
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
