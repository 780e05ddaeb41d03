import type { TypedDocumentNode } from '@apollo/client';
import { useEffect, useMemo } from 'react';
import { type Basket, CurrentBasketDocument, PlatformsDocument } from '@/cloud/graphql/documents/baskets';
import { useQuery } from '@/cloud/graphql/hooks';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { applyChanges } from './changes/applyChanges';

const emptyBasket: Basket = {
  basket_id: '',
  ingredients: [],
  recipes: [],
  platform: null,
  _count: null,
  status: null,
  updated_at: null,
};

/** Asks for a field of the list. A phone that was closed and has no network shows what it last saw there. */
function useSeen<Field extends string, Value>(
  field: Field,
  document: TypedDocumentNode<Record<Field, Value>, Record<string, never>>,
) {
  const query = useQuery(document, { freshness: 'current' });
  const { data, loading } = query;
  const failure = useQueryFailure(query);
  const { see } = useSliceActions('Shopping');
  useEffect(() => {
    if (data) see(data);
  }, [data, see]);
  const seen = useAppSelector(({ Shopping }) => Shopping.seen[field]) as Value | undefined;
  const value = data ? (data as Record<Field, Value>)[field] : seen;
  return { value, isLoading: loading, isKnown: value !== undefined, failure };
}

/** The basket that is being filled, as it was stored and soon as the service has it, with all that was changed here. */
export function useCurrentBasket() {
  const { value, ...known } = useSeen('currentBasket', CurrentBasketDocument);
  const { ticks, removed } = useAppSelector(({ Shopping }) => Shopping);
  const basket = useMemo(
    () => applyChanges(value ?? emptyBasket, { ticks, removed }),
    [value, ticks, removed],
  );
  return { basket, ...known };
}

/** The same for a page that is drawn before it asks for anything. */
export function readCurrentBasket(): Basket {
  const { seen, ...changes } = getStore().getState().Shopping;
  return applyChanges((seen.currentBasket as Basket | null | undefined) ?? emptyBasket, changes);
}

/** The shops that can be chosen. */
export function usePlatforms() {
  const { value, isLoading, isKnown, failure } = useSeen('platforms', PlatformsDocument);
  return {
    platforms: value ?? [],
    isKnown: isKnown || !isLoading,
    failure: isKnown ? undefined : failure,
  };
}
