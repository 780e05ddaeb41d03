/*
 * Shares one basket among the views of a recipe's page: LateProvider receives readFirst and
 * useRecipeBasket, and usePageBasket reads the result from the context.
 */
import { createContext, type PropsWithChildren, useContext } from 'react';
import { readCurrentBasket } from '@/shopping/useCurrentBasket';
import { type LateProps, LateProvider } from '@/ui/shared/LateProvider';
import { openBasket, type RecipeBasket, useRecipeBasket } from './useRecipeBasket';

/**
 * Doubles as the context's default, so without a provider a view gets a busy, empty basket.
 */
const NOT_KNOWN: RecipeBasket = {
  count: 0,
  isInBasket: false,
  isBusy: true,
  openBasket,
  addOrOpen: openBasket,
};
const Context = createContext(NOT_KNOWN);

const readFirst = (): RecipeBasket => ({
  ...NOT_KNOWN,
  count: readCurrentBasket().ingredients?.length ?? 0,
});

/** The basket, for all views of a recipe's page. */
export const BasketProvider = (props: PropsWithChildren<LateProps>) => (
  <LateProvider context={Context} readFirst={readFirst} useValue={useRecipeBasket} {...props} />
);

export const usePageBasket = () => useContext(Context);
