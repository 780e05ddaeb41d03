import type { PromiseError } from '@/base/errors';
import type { RecipeHit, RecipeSummary } from '@/state/recipe/types';

/** The selected tags, keyed by filter section. */
export type RecipeFilters = Record<string, string | string[] | undefined>;

export interface FilterPreset {
  filter_preset_id: string;
  title?: string;
  /** Address of the icon. */
  asset?: string;
  filters?: RecipeFilters;
}

/** A section of the Recipes tab, with the layout that the recipes service has chosen. */
export interface RecipesHomeSection {
  title?: string;
  component: string;
  type?: string;
  filters?: RecipeFilters & { sort_by?: string };
  options?: { show_see_all?: boolean; is_history?: boolean; from_search?: boolean };
  /** Filter presets for a list of icons, search hits if `from_search` is set, and recipes otherwise. */
  data?: RecipeSummary[] | RecipeHit[] | FilterPreset[];
}

/** Parameters that the service sent with the last page. The request for the next page contains them again. */
export interface RecipesHomeQueryParams {
  offset?: number;
  /** The largest number of sections in a page. */
  limit?: number;
  timestamp?: string;
  /** Appliance category of the recipes. Undefined for all appliances. */
  categoryId?: string;
  [field: string]: unknown;
}

export interface RecentlyMadeEntry {
  data: RecipeSummary;
}

export interface RecipesHomeSliceState {
  data: RecipesHomeSection[];
  queryParams: RecipesHomeQueryParams;
  loading: boolean;
  error?: PromiseError;
  recentlyMade: {
    histories: RecentlyMadeEntry[];
    historyCursor?: string | null;
    loadingHistory: boolean;
    loadingMore: boolean;
    error?: string | null;
  };
  /** The appliance category whose recipes the tab shows. Undefined until one is chosen. */
  currentDeviceCategoryId?: string;
  /** Whether the app has chosen a category itself, and still has to ask the user for one. */
  mustAskForCategory?: boolean;
}
