import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { startGuidedSession } from '@/state/guidedCooking/session';
import { processActionCreators } from '@/state/process/actions';
import type { Recipe, RecipeCommand } from '@/state/recipe/types';
import type { Home } from '@/testing/soak/home';

/** The orders of each step, by sections. */
type Parts = readonly (readonly (readonly RecipeCommand[])[])[];

/** A recipe that only knows what its steps ask for. */
export const sketchRecipe = (recipeId: string, parts: Parts) =>
  ({
    recipe_id: recipeId,
    name: recipeId,
    cover_photo: 'cover.jpg',
    sections: parts.map((_, part) => ({
      section_id: `${part}`,
      steps: parts
        .flatMap((steps, at) => steps.map(() => at))
        .flatMap((at, index) => (at === part ? index : [])),
    })),
    steps: parts.flatMap((steps, part) => steps.map((actions) => ({ section_id: `${part}`, actions }))),
  }) as unknown as Recipe;

/** Follows a recipe on an appliance that is linked to it already, with its page open. */
export function followRecipe(
  { dispatch, getState }: Pick<Home, 'dispatch' | 'getState'>,
  {
    recipeId,
    deviceId,
    parts,
    done = 0,
  }: { recipeId: string; deviceId: string; parts: Parts; done?: number },
) {
  const guidedId = `guided-${recipeId}`;
  const sessionId = '123456789';
  const recipe = sketchRecipe(recipeId, parts);
  const deviceType = getState().Device.uniqueDevices[deviceId]?.device?.model_number ?? '';
  const connected = { deviceId, deviceType, group: 1 as const, sessionId, isLinkedToGuidedCooking: true };
  dispatch(
    guidedCookingActions.setActiveRecipes({
      recipeId,
      activeRecipe: { recipeId, guidedId, deviceTypes: [deviceType] },
    }),
  );
  dispatch(
    guidedCookingActions.setGuidedSession({
      guidedId,
      guidedSession: startGuidedSession({
        guidedId,
        recipeId,
        recipe,
        sessionId,
        deviceTypes: [deviceType],
        progress: recipe.steps.map((_, index) => index < done),
        connectedDevices: { [deviceId]: connected },
      }),
    }),
  );
  dispatch(
    processActionCreators.startProcessSuccess({
      sessionId,
      processObj: { type: COOKING_CATEGORY.GUIDED_COOKING, deviceId, guidedId, recipeId },
    }),
  );
  dispatch(guidedCookingActions.setForegroundRecipeId(recipeId));
  const session = () => getState().GuidedCooking.guidedSessions[guidedId];
  return {
    recipeId,
    guidedId,
    session,
    /** For each step a mark: done or open. */
    progress: () =>
      session()
        ?.progress.map((isDone) => (isDone ? 'x' : '.'))
        .join(''),
    stepNumber: () => getState().Process.uniqueProcesses[sessionId]?.stepNumber,
  };
}
