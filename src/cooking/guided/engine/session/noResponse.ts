import { put, type SagaGenerator } from 'typed-redux-saga';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import type { GuidedRequest } from '@/state/guidedCooking/actions';
import type { RequestTarget } from '@/state/guidedCooking/types';

const CODE = 'gc_no_response';

interface NoResponseOptions {
  isEnding?: boolean;
  /** The press on a step's button that the alert offers to repeat. */
  press?: GuidedRequest<'handleStepActions'>;
}

/** Alerts the user that a recipe couldn't continue or end, because its appliance didn't respond. */
export function* showNoResponseAlert(
  { recipeId, guidedId, deviceId }: RequestTarget,
  { isEnding = false, press }: NoResponseOptions = {},
): SagaGenerator<void> {
  const params = { recipeId, guidedId, deviceId, isEnding, press };
  yield* put(globalErrorActionCreators.processErrorMessage({ code: CODE, deviceId, recipeId, params }));
}

/** Removes the alert about a missing response once the appliance has responded. */
export function* removeNoResponseAlert({ recipeId, deviceId }: RequestTarget): SagaGenerator<void> {
  const alert = { code: CODE, deviceId, recipeId, removeFlag: true };
  yield* put(globalErrorActionCreators.processErrorMessage(alert));
}
