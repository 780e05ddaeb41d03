import { type Basket, CurrentBasketDocument, PlatformsDocument } from '@/cloud/graphql/documents/baskets';
import { useQuery } from '@/cloud/graphql/hooks';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';

const storedFirst = { freshness: 'current' } as const;

const emptyBasket: Basket = {
  basket_id: '',
  ingredients: [],
  recipes: [],
  platform: null,
  _count: null,
  status: null,
  updated_at: null,
};

/** The basket that is being filled, as it was stored and soon as the service has it. */
export function useCurrentBasket() {
  const query = useQuery(CurrentBasketDocument, storedFirst);
  const { data, loading } = query;
  const failure = useQueryFailure(query);
  return {
    basket: data?.currentBasket ?? emptyBasket,
    isLoading: loading,
    isKnown: Boolean(data),
    failure,
  };
}

/** The shops that can be chosen. */
export function usePlatforms() {
  const query = useQuery(PlatformsDocument, storedFirst);
  const { data, loading } = query;
  const failure = useQueryFailure(query);
  return {
    platforms: data?.platforms ?? [],
    isKnown: Boolean(data) || !loading,
    failure: data ? undefined : failure,
  };
}
