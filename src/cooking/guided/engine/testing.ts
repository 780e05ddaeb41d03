import { guidedCookingActions as actions } from '@/state/guidedCooking/actions';
import type { Recipe, RecipeCommand } from '@/state/recipe/types';
import type { Home } from '@/testing/soak/home';

/** The orders of each step, by sections. */
type Parts = readonly (readonly (readonly RecipeCommand[])[])[];

/** A recipe that only knows what its steps ask for. */
export const sketchRecipe = (recipeId: string, parts: Parts) =>
  ({
    recipe_id: recipeId,
    name: recipeId,
    sections: parts.map((_, part) => ({
      section_id: `${part}`,
      steps: parts
        .flatMap((steps, at) => steps.map(() => at))
        .flatMap((at, index) => (at === part ? index : [])),
    })),
    steps: parts.flatMap((steps, part) => steps.map((actions) => ({ section_id: `${part}`, actions }))),
  }) as unknown as Recipe;

interface Follow {
  recipeId: string;
  deviceId: string;
  /** The address of the probe. */
  subDeviceId?: string;
  parts: Parts;
}

/** Opens a recipe's page and gives it its appliance. */
export async function followRecipe(
  { dispatch, getState, pass }: Pick<Home, 'dispatch' | 'getState' | 'pass'>,
  { recipeId, deviceId, subDeviceId, parts }: Follow,
) {
  const model = getState().Device.uniqueDevices[deviceId]?.device?.model_number ?? '';
  const recipe = { ...sketchRecipe(recipeId, parts), device_used: model };
  dispatch({ type: 'GET_OVERVIEW_RECIPE_SUCCESS', payload: { recipeId, data: recipe } });
  dispatch(actions.setForegroundRecipeId(recipeId));
  const numberOfSteps = recipe.steps.length;
  dispatch(actions.createGuidedSession({ recipeId, deviceTypes: [model], numberOfSteps }));
  await pass(1.5);
  dispatch(actions.registerDevice({ recipeId, deviceId, subDeviceId }));
  await pass(3);

  const guidedId = getState().GuidedCooking.activeRecipes[recipeId]?.guidedId ?? '';
  const session = () => getState().GuidedCooking.guidedSessions[guidedId];
  return {
    guidedId,
    session,
    /** For each step a mark: done or open. */
    progress: () =>
      session()
        ?.progress.map((isDone) => (isDone ? 'x' : '.'))
        .join(''),
    process: () => getState().Process.uniqueProcesses[session()?.sessionId ?? ''],
    timers: () => Object.values(getState().GlobalTimer.timers[guidedId] ?? {}),
  };
}
