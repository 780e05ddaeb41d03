import { put, type SagaGenerator } from 'typed-redux-saga';
import { announceCookEnd } from '@/devices/cooks/tracking/announceCookEnd';
import type { SessionId } from '@/state/device/cookReports';
import { isDocumentCook } from '@/state/guidedCookingV2/record';
import { processActionCreators as actions } from '@/state/process/actions';
import type { CookProcess } from '@/state/process/types';
import { cancelCookAndWait } from './cancelCookAndWait';

/**
 * Ends a cook of a recipe on this phone. The recipe continues and may start the cook again. Returns the error, if any.
 * Set `isCold` if the appliance has stopped heating. Its answer is then ignored, because it may stay offline forever.
 */
export function* endCookOfRecipe(
  cancel: Parameters<typeof cancelCookAndWait>[0] & { sessionId: SessionId },
  process: CookProcess,
  isCold: boolean,
): SagaGenerator<unknown> {
  const { sessionId, deviceId } = cancel;
  const { terminateOnFailure } = process;
  const updateProcess = (change: CookProcess) =>
    put(actions.updateUniqueProcess({ sessionId, process: change }));
  function* markAsEnded() {
    yield* updateProcess({ inSession: false });
    // Only recipe documents (`guidedCookingV2`) have to be informed of the end, so that they offer the step again. The
    // appliance's next reports don't do this, because the record already shows the cook as ended.
    if (!isDocumentCook(process)) return;
    // Add `deviceId`: if the user has pressed the button twice, the record no longer contains it.
    yield* announceCookEnd({ sessionId, process: { ...process, deviceId, cancelledAt: Date.now() } });
  }
  // Clear `terminateOnFailure` first, or the recipe would end together with its cook.
  yield* updateProcess({ terminateOnFailure: false });
  const error = yield* cancelCookAndWait(cancel, isCold ? markAsEnded : undefined);
  if (isCold) return undefined;
  yield* error ? updateProcess({ terminateOnFailure }) : markAsEnded();
  return error;
}
