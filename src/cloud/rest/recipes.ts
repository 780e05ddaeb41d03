import type { RecipeHit, RecipeSummary } from '@/state/recipe/types';
import type { RecipesHomeSection } from '@/state/recipesHome/types';
import type { FoundRecipes, SearchSuggestion } from '@/state/search/types';
import { operation } from './operation';

interface RecipeLike {
  recipe_id: string;
  /** The liked recipe. Only included if dependencies are requested. */
  recipe?: RecipeSummary;
}

interface LikedRecipesPage {
  data: RecipeLike[];
  paging?: { cursors?: { after?: string }; has_more?: boolean };
}

/** A page of the Recipes tab. Send the fields beside `data` back to get the next page. */
interface RecipesScreenPage {
  data: RecipesHomeSection[];
  offset?: number;
  timestamp?: string;
  [paging: string]: unknown;
}

export const RecipesApi = {
  deleteRecipeUserLiked: operation<[recipeId: string]>({
    method: 'DELETE',
    path: '/recipes/{recipe_id}/likes',
    auth: 'bearer',
  }),
  getAppliances: operation<[], { name: string }[]>({ method: 'GET', path: '/appliances' }),
  getCategories: operation<[type?: string, active?: boolean]>({
    method: 'GET',
    path: '/recipes/categories',
    query: ['type', 'active'],
  }),
  getChefTips: operation<[active?: boolean, random?: boolean]>({
    method: 'GET',
    path: '/chef-tips',
    query: ['active', 'random'],
  }),
  getDynamicRecipesScreen: operation<
    [limit: number, offset: number, timestamp: Date | string, deviceCategoryId?: string],
    RecipesScreenPage
  >({
    method: 'GET',
    path: '/dynamic-recipes-screen',
    auth: 'bearer',
    query: ['limit!', 'offset!', 'timestamp!', 'device_category_id'],
    queryOrder: ['device_category_id', 'limit', 'offset', 'timestamp'],
  }),
  getFilterPresets: operation<[type?: string, orderBy?: string]>({
    method: 'GET',
    path: '/filter-presets',
    query: ['type', 'order_by'],
  }),
  getGreetings: operation<[timestamp: Date | string]>({
    method: 'GET',
    path: '/greetings',
    query: ['timestamp!'],
  }),
  getHowtos: operation({ method: 'GET', path: '/howtos' }),
  getKitchenInsights: operation<[active?: boolean]>({
    method: 'GET',
    path: '/kitchen-insights',
    query: ['active'],
  }),
  /** Expects ids separated by ",". */
  getMoreLikeThisRecipes: operation<[recipeIds: string], { hits?: { hits?: RecipeHit[] } }>({
    method: 'GET',
    path: '/more-like-this',
    query: ['recipeIds!'],
  }),
  getRecipes: operation<
    [
      disablePaging?: boolean,
      deviceUsed?: string,
      status?: string,
      recipeNumber?: string,
      ids?: string,
      limit?: number,
      after?: string,
      before?: string,
    ],
    { recipe_id: string; total_likes?: number }[]
  >({
    method: 'GET',
    path: '/recipes',
    query: ['disable_paging', 'device_used', 'status', 'recipe_number', 'ids', 'limit', 'after', 'before'],
  }),
  getRecipesLinkedRecipes: operation<[recipeId: string], { linked_recipe?: RecipeSummary }[]>({
    method: 'GET',
    path: '/recipes/{recipe_id}/linked-recipes',
  }),
  getRecipesMoreLikeThis: operation<[recipeId: string]>({
    method: 'GET',
    path: '/recipes/{recipe_id}/more_like_this',
  }),
  getRecipesSourceRecipes: operation<[recipeId: string], { source_recipe?: RecipeSummary }[]>({
    method: 'GET',
    path: '/recipes/{recipe_id}/source-recipes',
  }),
  getSearchSuggest: operation<
    [searchText?: string],
    { suggest?: { 'tag-suggestions'?: { options?: SearchSuggestion[] }[] } }
  >({
    method: 'GET',
    path: '/search-suggest',
    query: ['search_text'],
  }),
  getTags: operation<
    [showFilter?: boolean, type?: string, name?: string, tagId?: string],
    { tag_id: string; type: string; name: string }[]
  >({
    method: 'GET',
    path: '/tags',
    query: ['show_filter', 'type', 'name', 'tag_id'],
  }),
  getTrending: operation<[timestamp?: Date | string]>({
    method: 'GET',
    path: '/trending',
    query: ['timestamp'],
  }),
  /** Returns a page, or with `disablePaging` a plain list of likes. */
  getUserRecipesLiked: operation<
    [includeDependencies?: boolean, after?: string, limit?: number, disablePaging?: boolean],
    LikedRecipesPage | RecipeLike[]
  >({
    method: 'GET',
    path: '/likes',
    auth: 'bearer',
    query: ['include_dependencies', 'after', 'limit', 'disable_paging'],
  }),
  postRecipeUserLiked: operation<[recipeId: string]>({
    method: 'POST',
    path: '/recipes/{recipe_id}/likes',
    auth: 'bearer',
  }),
  /** Several values of a filter are separated by ",". Without `fields`, each result has the whole recipe. */
  searchRecipes: operation<
    [
      ids?: string,
      searchText?: string,
      fields?: string,
      size?: number,
      from?: number,
      sortBy?: string,
      difficultyLevels?: string,
      conveniences?: string,
      diets?: string,
      tags?: string,
      meals?: string,
      cuisines?: string,
      occasions?: string,
      deviceCategoryId?: string,
      deviceUsed?: string,
      appliances?: string,
    ],
    { hits?: FoundRecipes }
  >({
    method: 'GET',
    path: '/search',
    query: [
      'ids',
      'search_text',
      'fields',
      'size',
      'from',
      'sort_by',
      'difficulty_levels',
      'conveniences',
      'diets',
      'tags',
      'meals',
      'cuisines',
      'occasions',
      'device_category_id',
      'device_used',
      'appliances',
    ],
  }),
};

export const RECIPES_SERVICE = { service: RecipesApi, prismaService: 'recipes' } as const;
