import { createContext, memo, type PropsWithChildren, useContext, useEffect, useState } from 'react';
import { graphqlClient } from '@/cloud/graphql/client';
import { CurrentBasketDocument } from '@/cloud/graphql/documents/baskets';
import { openBasket, type RecipeBasket, useRecipeBasket } from './useRecipeBasket';

interface Props {
  recipeId: string;
  /** The page is seen. To ask for the basket and the shops would hold it up. */
  isPageSeen: boolean;
}

const Context = createContext<RecipeBasket | undefined>(undefined);

function readStoredBasket(): RecipeBasket {
  const stored = graphqlClient.readQuery({ query: CurrentBasketDocument });
  const count = stored?.currentBasket?.ingredients?.length ?? 0;
  return { count, isInBasket: false, isBusy: true, openBasket, addOrOpen: openBasket };
}

/** The basket of a recipe's page: only what shows it is drawn anew when it comes. */
export function BasketProvider({ recipeId, isPageSeen, children }: PropsWithChildren<Props>) {
  const [basket, setBasket] = useState(readStoredBasket);
  return (
    <Context value={basket}>
      {children}
      {isPageSeen && <Follower recipeId={recipeId} onChange={setBasket} />}
    </Context>
  );
}

interface FollowerProps extends Pick<Props, 'recipeId'> {
  onChange: (basket: RecipeBasket) => void;
}

const Follower = memo(function Follower({ recipeId, onChange }: FollowerProps) {
  const basket = useRecipeBasket(recipeId);
  useEffect(() => onChange(basket));
  return null;
});

export function usePageBasket(): RecipeBasket {
  const basket = useContext(Context);
  if (!basket) throw new Error('There is no basket around this view');
  return basket;
}
