/** Where a category's sections are kept. A caller that knows no category gets those of all. */
export const getCategoryKey = (deviceCategoryId?: string): string => deviceCategoryId || 'undefined';
