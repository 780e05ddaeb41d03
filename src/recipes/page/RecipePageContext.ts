import { createContext, useContext } from 'react';
import type { Recipe } from '@/state/recipe/types';
import type { ViewRef } from './useScrolling';

interface RecipePage {
  recipe: Recipe;
  /** The top of the page is. What lies below the window is drawn then. */
  isSeen: boolean;
  /** Leads to the basket. */
  basketButton: ViewRef;
}

/** What the tabs of a recipe's page read: the tab bar draws them without properties. */
const Context = createContext<RecipePage | undefined>(undefined);
export const RecipePageProvider = Context.Provider;

export function useRecipePage(): RecipePage {
  const page = useContext(Context);
  if (!page) throw new Error('There is no recipe around this view');
  return page;
}
