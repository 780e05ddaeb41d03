/** Where a category's sections are kept. Whoever knows no category gets those of all. */
export const getCategoryKey = (deviceCategoryId?: string): string => deviceCategoryId || 'undefined';
