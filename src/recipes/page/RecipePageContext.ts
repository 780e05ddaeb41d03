import { createContext, useContext } from 'react';
import type { Recipe } from '@/state/recipe/types';
import type { ViewRef } from './useScrolling';

interface RecipePage {
  recipe: Recipe;
  /** Whether the top of the page has been painted. Parts below the visible area are only rendered after that. */
  isSeen: boolean;
  /** Button that adds the recipe to the basket, or opens the basket if the recipe is already there. */
  basketButton: ViewRef;
}

/** Data for the tabs of a recipe's page. The tab bar can't pass them properties. */
const Context = createContext<RecipePage | undefined>(undefined);
export const RecipePageProvider = Context.Provider;

export function useRecipePage(): RecipePage {
  const page = useContext(Context);
  if (!page) throw new Error('There is no recipe around this view');
  return page;
}
