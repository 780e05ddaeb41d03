import type { RecipeSummary } from '@/state/recipe/types';

/** What is sent to save a cook setting. */
export interface FavoriteCalculationBody {
  name: string;
  model_number: string;
  /** The settings of the cook, with the icon and description of its card. */
  // biome-ignore lint/suspicious/noExplicitAny: each appliance has settings of its own
  data: Record<string, any>;
}

/** A cook setting that a person has saved. */
export interface FavoriteCalculation extends FavoriteCalculationBody {
  favorite_calculation_id: string;
}

export interface FavoriteSliceState {
  /** The newest first. */
  favoriteCalculations: FavoriteCalculation[];
  /** What is loaded so far, in the service's order. */
  likedRecipes: RecipeSummary[];
  likedRecipesCursor?: string;
  likedRecipesHasMore: boolean;
  /** By recipe id; false for a recipe that was unliked since the map was loaded. */
  likedRecipesMap: Record<string, boolean>;
  loadingFavoriteCalculations: boolean;
  loadingLikedRecipes: boolean;
  loadingLikedRecipesMore: boolean;
  /** The latest page after the first one didn’t come. */
  hasMoreLikedRecipesFailed: boolean;
  loadingLikedRecipesMap: boolean;
  savingAppFave: boolean;
  deletingAppFave: boolean;
  /** Why a list did not load. */
  error: string | null;
  /** Why a saved setting could not be saved, changed or deleted. */
  favoriteCalculationError: string | null;
}
