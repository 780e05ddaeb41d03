import type { CookProcess } from './types';

/** Returns the name of a cook's recipe or preset, or the user's own name for it. Empty if the cook has none. */
export function getCookTitle({ recipeName, statusText, data, name, description }: CookProcess): string {
  const title = recipeName || statusText || data?.statusText;
  if (title) return title;
  return name && description ? `${name} (${description})` : name || '';
}
