import { cookerRecipes } from './cookerRecipes.ts';
import { ovenRecipes } from './ovenRecipes.ts';
import { probeRecipes } from './probeRecipes.ts';
import type { RecipeSketch } from './sketch.ts';

const books = [cookerRecipes, probeRecipes, ovenRecipes];
const longest = Math.max(...books.map(({ length }) => length));

/** All recipes, the newest last. Recipes for the different appliances alternate. */
export const recipeBook: RecipeSketch[] = Array.from({ length: longest }, (_, index) =>
  books.flatMap((recipes) => recipes[index] ?? []),
).flat();
