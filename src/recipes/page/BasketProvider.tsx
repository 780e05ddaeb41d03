import { createContext, type PropsWithChildren, useContext } from 'react';
import { graphqlClient } from '@/cloud/graphql/client';
import { CurrentBasketDocument } from '@/cloud/graphql/documents/baskets';
import { type LateProps, LateProvider } from '@/ui/shared/LateProvider';
import { openBasket, type RecipeBasket, useRecipeBasket } from './useRecipeBasket';

const NOT_KNOWN: RecipeBasket = {
  count: 0,
  isInBasket: false,
  isBusy: true,
  openBasket,
  addOrOpen: openBasket,
};
const Context = createContext(NOT_KNOWN);

function readStoredBasket(): RecipeBasket {
  const stored = graphqlClient.readQuery({ query: CurrentBasketDocument });
  return { ...NOT_KNOWN, count: stored?.currentBasket?.ingredients?.length ?? 0 };
}

/** The basket, for all views of a recipe's page. */
export const BasketProvider = (props: PropsWithChildren<LateProps>) => (
  <LateProvider context={Context} readFirst={readStoredBasket} useValue={useRecipeBasket} {...props} />
);

export const usePageBasket = () => useContext(Context);
