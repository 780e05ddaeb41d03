import { cookerRecipes } from './cookerRecipes.ts';
import { ovenRecipes } from './ovenRecipes.ts';
import { probeRecipes } from './probeRecipes.ts';
import type { RecipeSketch } from './sketch.ts';

/** For each appliance in turn, the newest last. */
export const recipeBook: RecipeSketch[] = cookerRecipes.flatMap((recipe, index) =>
  [recipe, probeRecipes[index], ovenRecipes[index]].filter((one) => one !== undefined),
);
