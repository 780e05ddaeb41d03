import { useEffect, useMemo, useState } from 'react';
import { type Basket, type Platform, PlatformsDocument } from '@/cloud/graphql/documents/baskets';
import { useClient, useQuery } from '@/cloud/graphql/hooks';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { useAskAgain } from '@/ui/shared/fetch/useAskAgain';
import { useFailure } from '@/ui/shared/fetch/useFailure';
import { applyChanges } from './changes/applyChanges';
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
 * The basket that is being filled, as it was stored and as soon as the service has it, with all that was changed here. A page's own
 * question may hang in a network that is gone, or bring the list from before a change: what counts is the newest answer to anybody.
 */
export function useCurrentBasket() {
  const client = useClient();
  const [request, setRequest] = useState<'running' | 'failed' | 'answered'>('running');
  const isLoading = request === 'running';
  function load() {
    setRequest('running');
    loadCurrentBasket(client).then(
      () => setRequest('answered'),
      () => setRequest('failed'),
    );
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, when the page opens
  useEffect(load, []);
  useAskAgain(() => loadCurrentBasket(client));
  const failure = useFailure({ isLoading, hasFailed: request === 'failed', load });

  const { seen, ticks, removed } = useAppSelector(({ Shopping }) => Shopping);
  const value = seen.currentBasket as Basket | null | undefined;
  const basket = useMemo(
    () => applyChanges(value ?? emptyBasket, { ticks, removed }),
    [value, ticks, removed],
  );
  return { basket, isLoading, isKnown: value !== undefined, failure };
}

/** The same for a page that is drawn before it asks for anything. */
export function readCurrentBasket(): Basket {
  const { seen, ...changes } = getStore().getState().Shopping;
  return applyChanges((seen.currentBasket as Basket | null | undefined) ?? emptyBasket, changes);
}

/** The shops that can be chosen. A phone that was closed and has no network shows those that it last saw. */
export function usePlatforms() {
  const query = useQuery(PlatformsDocument, { freshness: 'current' });
  const { data, loading } = query;
  const failure = useQueryFailure(query);
  const { see } = useSliceActions('Shopping');
  useEffect(() => {
    if (data) see(data);
  }, [data, see]);
  const seen = useAppSelector(({ Shopping }) => Shopping.seen.platforms) as Platform[] | null | undefined;
  const platforms = data ? data.platforms : seen;
  const isKnown = platforms !== undefined;
  return { platforms: platforms ?? [], isKnown: isKnown || !loading, failure: isKnown ? undefined : failure };
}
