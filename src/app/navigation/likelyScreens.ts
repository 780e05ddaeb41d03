/**
 * Functions that load the code of the screens users open most. `usePreload` calls them in advance, and the tables of
 * screens use the same functions, so that preloaded screens open at once.
 */
export const likelyScreens = {
  presets: async () => (await import('@/cooking/presets/screen/Presets')).Presets,
  thermometerCook: async () =>
    (await import('@/cooking/thermometer/page/ThermometerActiveCook')).ThermometerActiveCook,
  cooker: async () => (await import('@/cooking/cooker/control/CookerControl')).CookerControl,
  oven: async () => (await import('@/cooking/oven/control/SmartToaf')).SmartToaf,
  recipes: async () => (await import('@/recipes/home/RecipesHome')).RecipesHome,
  recipeSection: async () => (await import('@/recipes/home/SeeAllRecipesHome')).SeeAllRecipesHome,
  recipe: async () => (await import('@/recipes/page/RecipeOverview')).RecipeOverview,
  comments: async () => (await import('@/comments/screen/Comments')).Comments,
  stories: async () => (await import('@/home/stories/Stories')).Stories,
  help: async () => (await import('@/help/home/Help')).Help,
  favorites: async () => (await import('@/favorites/lists/Favorites')).Favorites,
  cookingHistory: async () => (await import('@/history/lists/CookingHistoryScreen')).CookingHistoryScreen,
};
