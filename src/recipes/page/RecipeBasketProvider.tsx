/*
 * Gives the views of a recipe's page one shared basket: LazyValueProvider receives readFirst and
 * useRecipeBasket, and usePageBasket reads from the context.
 */
import { createContext, type PropsWithChildren, useContext } from 'react';
import { readCurrentBasket } from '@/shopping/useCurrentBasket';
import { type LazyValueProps, LazyValueProvider } from '@/ui/shared/LazyValueProvider';
import { openBasket, type RecipeBasket, useRecipeBasket } from './useRecipeBasket';

const NOT_KNOWN: RecipeBasket = {
  count: 0,
  isInBasket: false,
  isBusy: true,
  openBasket,
  addOrOpen: openBasket,
};
const Context = createContext(NOT_KNOWN);

/**
 * Only the count is filled in from the current basket; isBusy stays true and isInBasket false. A
 * basket without ingredients counts as 0.
 */
const readFirst = (): RecipeBasket => ({
  ...NOT_KNOWN,
  count: readCurrentBasket().ingredients?.length ?? 0,
});

/** Provides the basket to all views of a recipe's page. */
export const RecipeBasketProvider = (props: PropsWithChildren<LazyValueProps>) => (
  <LazyValueProvider context={Context} getInitialValue={readFirst} useValue={useRecipeBasket} {...props} />
);

export const usePageBasket = () => useContext(Context);
