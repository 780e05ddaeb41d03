import { guidedCookingActions as actions } from '@/state/guidedCooking/actions';
import type { Recipe, RecipeCommand } from '@/state/recipe/types';
import type { Home } from '@/testing/soak/homeSimulation';

/** The commands of each step, grouped by section. */
type Parts = readonly (readonly (readonly RecipeCommand[])[])[];

/** Returns a minimal recipe that only contains its steps' commands. */
export const createMinimalRecipe = (recipeId: string, parts: Parts) =>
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
  /** Address of the probe. */
  subDeviceId?: string;
  parts: Parts;
}

/** Starts a recipe, opens its page and links its appliance. */
export async function startLinkedRecipe(
  { dispatch, getState, pass }: Pick<Home, 'dispatch' | 'getState' | 'pass'>,
  { recipeId, deviceId, subDeviceId, parts }: Follow,
) {
  const model = getState().Device.uniqueDevices[deviceId]?.device?.model_number ?? '';
  const recipe = { ...createMinimalRecipe(recipeId, parts), device_used: model };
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
    /** One character per step: `x` for done, `.` for open. */
    progress: () =>
      session()
        ?.progress.map((isDone) => (isDone ? 'x' : '.'))
        .join(''),
    process: () => getState().Process.uniqueProcesses[session()?.sessionId ?? ''],
    timers: () => Object.values(getState().GlobalTimer.timers[guidedId] ?? {}),
  };
}
