/**
 * Returns the key under which a category's sections are stored. Without a category, returns the key for help about all
 * categories.
 */
export const getCategoryKey = (deviceCategoryId?: string): string => deviceCategoryId || 'undefined';
