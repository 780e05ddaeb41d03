import { createContext, type PropsWithChildren, useContext } from 'react';
import { type RecipeBasket, useRecipeBasket } from './useRecipeBasket';

const Context = createContext<RecipeBasket | undefined>(undefined);

/** The basket and the shops come while the page opens: only what shows them is then drawn anew. */
export function BasketProvider({ recipeId, children }: PropsWithChildren<{ recipeId: string }>) {
  return <Context value={useRecipeBasket(recipeId)}>{children}</Context>;
}

export function usePageBasket(): RecipeBasket {
  const basket = useContext(Context);
  if (!basket) throw new Error('There is no basket around this view');
  return basket;
}
