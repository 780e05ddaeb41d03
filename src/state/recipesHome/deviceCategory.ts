/** Stands for the recipes of every appliance. */
export const ALL_RECIPES_DEVICE_CATEGORY_ID = 'all-recipes';

/** The filter of a request for recipes; nothing for the recipes of every appliance. */
export const getDeviceCategoryIdQueryParam = (categoryId: string | undefined) =>
  categoryId === ALL_RECIPES_DEVICE_CATEGORY_ID ? undefined : categoryId;
