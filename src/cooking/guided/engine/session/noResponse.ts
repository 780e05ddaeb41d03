import { put, type SagaGenerator } from 'typed-redux-saga';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import type { RequestTarget } from '@/state/guidedCooking/types';

const CODE = 'gc_no_response';

/** Tells the person that a recipe doesn't do what they asked for: to go on, or with `isEnding` to end. */
export function* sayNoResponse(
  { recipeId, guidedId, deviceId }: RequestTarget,
  isEnding = false,
): SagaGenerator<void> {
  const params = { recipeId, guidedId, deviceId, isEnding };
  yield* put(globalErrorActionCreators.processErrorMessage({ code: CODE, deviceId, params }));
}

/** It has done so after all. */
export function* takeBackNoResponse(deviceId: string | undefined): SagaGenerator<void> {
  yield* put(globalErrorActionCreators.processErrorMessage({ code: CODE, deviceId, removeFlag: true }));
}
