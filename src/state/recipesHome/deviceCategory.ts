/** Used instead of a category's id for the recipes of all appliances. */
export const ALL_RECIPES_DEVICE_CATEGORY_ID = 'all-recipes';

/** Returns the category to send in a request for recipes. Undefined for the recipes of all appliances. */
export const getDeviceCategoryIdQueryParam = (categoryId: string | undefined) =>
  categoryId === ALL_RECIPES_DEVICE_CATEGORY_ID ? undefined : categoryId;
