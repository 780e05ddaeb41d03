import { put, type SagaGenerator } from 'typed-redux-saga';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import type { GuidedRequest } from '@/state/guidedCooking/actions';
import type { RequestTarget } from '@/state/guidedCooking/types';

const CODE = 'gc_no_response';

interface Asked {
  isEnding?: boolean;
  /** The press on a step's button that can be tried again. */
  press?: GuidedRequest<'handleStepActions'>;
}

/** Tells the person that a recipe doesn't do what they asked for: to go on, or to end. */
export function* sayNoResponse(
  { recipeId, guidedId, deviceId }: RequestTarget,
  { isEnding = false, press }: Asked = {},
): SagaGenerator<void> {
  const params = { recipeId, guidedId, deviceId, isEnding, press };
  yield* put(globalErrorActionCreators.processErrorMessage({ code: CODE, deviceId, recipeId, params }));
}

/** Takes the alert back when the appliance has answered after all. */
export function* takeBackNoResponse({ recipeId, deviceId }: RequestTarget): SagaGenerator<void> {
  const alert = { code: CODE, deviceId, recipeId, removeFlag: true };
  yield* put(globalErrorActionCreators.processErrorMessage(alert));
}
