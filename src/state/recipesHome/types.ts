import type { PromiseError } from '@/base/errors';
import type { RecipeHit, RecipeSummary } from '@/state/recipe/types';

/** The tags of each filter section. */
export type RecipeFilters = Record<string, string | string[] | undefined>;

export interface FilterPreset {
  filter_preset_id: string;
  title?: string;
  /** The address of its icon. */
  asset?: string;
  filters?: RecipeFilters;
}

/** A section of the Recipes tab, as the recipes service lays it out. */
export interface RecipeScreenComponent {
  title?: string;
  component: string;
  type?: string;
  filters?: RecipeFilters & { sort_by?: string };
  options?: { show_see_all?: boolean; is_history?: boolean; from_search?: boolean };
  /** Presets for a list of icons; hits when `from_search` is set; else recipes. */
  data?: RecipeSummary[] | RecipeHit[] | FilterPreset[];
}

/** What the last page came with besides its sections; the next page is asked for with it. */
export interface RecipesHomeQueryParams {
  offset?: number;
  /** How many sections the page could have. */
  limit?: number;
  timestamp?: string;
  /** Of the appliances whose recipes they are; absent for all. */
  categoryId?: string;
  [field: string]: unknown;
}

export interface RecentlyMadeEntry {
  data: RecipeSummary;
}

export interface RecipesHomeSliceState {
  data: RecipeScreenComponent[];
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
  /** The appliance category that the tab shows; absent until one is chosen. */
  currentDeviceCategoryId?: string;
  /** The app has made the first choice, and has yet to ask for the person's own. */
  mustAskForCategory?: boolean;
}
