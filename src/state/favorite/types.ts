import type { RecipeSummary } from '@/state/recipe/types';

/** The request body for saving a favourite. */
export interface FavoriteCalculationBody {
  name: string;
  model_number: string;
  /** The settings of the cook, with the icon and description of its card. */
  // biome-ignore lint/suspicious/noExplicitAny: each appliance has its own settings
  data: Record<string, any>;
}

/** Settings of a cook that the user has saved. */
export interface FavoriteCalculation extends FavoriteCalculationBody {
  favorite_calculation_id: string;
}

export interface FavoriteSliceState {
  /** The newest first. */
  favoriteCalculations: FavoriteCalculation[];
  /** The recipes loaded so far, in the service's order. */
  likedRecipes: RecipeSummary[];
  likedRecipesCursor?: string;
  likedRecipesHasMore: boolean;
  /**
   * Whether the user likes a recipe, keyed by recipe id. False if the user has unliked the recipe since the map was
   * loaded.
   */
  likedRecipesMap: Record<string, boolean>;
  loadingFavoriteCalculations: boolean;
  loadingLikedRecipes: boolean;
  loadingLikedRecipesMore: boolean;
  /** Whether the last attempt to load a further page failed. */
  hasMoreLikedRecipesFailed: boolean;
  loadingLikedRecipesMap: boolean;
  savingAppFave: boolean;
  deletingAppFave: boolean;
  /** Why a list couldn't be loaded. */
  error: string | null;
  /** Why a favourite couldn't be saved, changed or deleted. */
  favoriteCalculationError: string | null;
}
