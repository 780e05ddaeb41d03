import type { CookProcess } from './types';

/** The recipe, the preset or the user's own words for a cook; the empty text for one that has no name. */
export function getCookTitle({ recipeName, statusText, data, name, description }: CookProcess): string {
  const title = recipeName || statusText || data?.statusText;
  if (title) return title;
  return name && description ? `${name} (${description})` : name || '';
}
