/*
 * Completes the current section in one go and moves the recipe to the next one. The recipe comes
 * from the request or else from its guided session, and the start of the next section tells which
 * step to complete.
 */
import { select } from 'typed-redux-saga';
import { type GuidedRequest, guidedRequests as requests } from '@/state/guidedCooking/actions';
import { GUIDED_COOKING_FAILURE_CODES as CODES } from '@/state/guidedCooking/model';
import { guidedSessionSelector, recipeStepsSelector } from '@/state/guidedCooking/selectors';
import { getFirstStepOfNextSection } from '@/state/guidedCooking/steps';
import { GuidedCookingError, served, serveLatest } from '../serve';
import { withFailureToast } from '../showRecipeCommandFailure';
import { requestStepCompletion } from './markAsComplete';

const translationKey = 'errors:guidedCooking.failedToSkipStage';

function* skipStage({ index, ...target }: Partial<GuidedRequest<'skipStage'>> & { index: number }) {
  const recipeId = target.recipeId || (yield* select(guidedSessionSelector, target))?.recipeId;
  if (!recipeId) {
    throw new GuidedCookingError({
      message: 'Must provide either recipeId or guidedId',
      errorCode: CODES.MISSING_GUIDED_OR_RECIPE_ID,
      translationKey,
    });
  }
  const recipeSteps = yield* select(recipeStepsSelector, { recipeId });
  const next = getFirstStepOfNextSection({ recipeSteps, index });
  // Without this check, `next - 1` would ask to complete step -2.
  if (next === -1) {
    throw new GuidedCookingError({
      message: 'Not in sear/saute section',
      errorCode: CODES.NOT_IN_SEAR_SAUTE,
      translationKey,
    });
  }
  // Only the section's last step is marked directly. From index 2 with the next section at 5, step
  // 4 is completed and the older steps with it. From index 4, `completeOlderSteps` is false.
  yield* requestStepCompletion(
    {
      recipeId,
      index: next - 1,
      completeOlderSteps: next - 1 > index,
      completeCurrentStep: true,
      snapToNextStepOnSuccess: true,
    },
    { message: 'Failed to skip stage', errorCode: CODES.SKIP_STAGE_FAIL, translationKey },
  );
}

/** Skips to the next section, even if the cooker is still working on this one. */
export function* skipStageSaga() {
  yield* serveLatest(served(requests.skipStage, withFailureToast(skipStage)));
}
