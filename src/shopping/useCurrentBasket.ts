import { useEffect, useMemo, useState } from 'react';
import { type Basket, type OnlineShop, PlatformsDocument } from '@/cloud/graphql/documents/baskets';
import { useGraphqlClient, useQuery } from '@/cloud/graphql/hooks';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { useRefreshOnReturn } from '@/ui/shared/fetch/useRefreshOnReturn';
import { useRetryOnFailure } from '@/ui/shared/fetch/useRetryOnFailure';
import { applyBasketChanges } from './changes/applyBasketChanges';
import { loadCurrentBasket } from './updateBasket';

const emptyBasket: Basket = {
  basket_id: '',
  ingredients: [],
  recipes: [],
  platform: null,
  _count: null,
  status: null,
  updated_at: null,
};

/**
 * Returns the current basket with all of the user's changes, including changes that the service hasn't received yet.
 * Until the service responds, returns the basket that the phone has stored. Uses the newest response to any request for
 * the basket, because this page's own request may stall or return an older state.
 */
export function useCurrentBasket() {
  const client = useGraphqlClient();
  const [request, setRequest] = useState<'running' | 'failed' | 'answered'>('running');
  const isLoading = request === 'running';
  function load() {
    setRequest('running');
    loadCurrentBasket(client).then(
      () => setRequest('answered'),
      () => setRequest('failed'),
    );
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs once, when the page opens
  useEffect(load, []);
  useRefreshOnReturn(() => loadCurrentBasket(client));
  const failure = useRetryOnFailure({ isLoading, hasFailed: request === 'failed', load });

  const { seen, ticks, removed } = useAppSelector(({ Shopping }) => Shopping);
  const value = seen.currentBasket as Basket | null | undefined;
  const basket = useMemo(
    () => applyBasketChanges(value ?? emptyBasket, { ticks, removed }),
    [value, ticks, removed],
  );
  return { basket, isLoading, isKnown: value !== undefined, failure };
}

/** Returns the current basket without loading it. */
export function readCurrentBasket(): Basket {
  const { seen, ...changes } = getStore().getState().Shopping;
  return applyBasketChanges((seen.currentBasket as Basket | null | undefined) ?? emptyBasket, changes);
}

/** Returns the available shops. Without a network, these are the shops that were last loaded. */
export function useShoppingPlatforms() {
  const query = useQuery(PlatformsDocument, { freshness: 'current' });
  const { data, loading } = query;
  const failure = useQueryFailure(query);
  const { see } = useSliceActions('Shopping');
  useEffect(() => {
    if (data) see(data);
  }, [data, see]);
  const seen = useAppSelector(({ Shopping }) => Shopping.seen.platforms) as OnlineShop[] | null | undefined;
  const platforms = data ? data.platforms : seen;
  const isKnown = platforms !== undefined;
  return { platforms: platforms ?? [], isKnown: isKnown || !loading, failure: isKnown ? undefined : failure };
}
