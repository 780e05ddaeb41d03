import { useSyncExternalStore } from 'react';
import { graphqlClient } from '@/cloud/graphql/client';
import { GetAppliancesDocument } from '@/cloud/graphql/documents/ratings';

const options = { query: GetAppliancesDocument } as const;

let names: ReadonlyMap<string, string | null> | undefined;
let watch: { unsubscribe(): void } | undefined;
const listeners = new Set<() => void>();

function storeNames(
  found: { appliances: { appliance_id: string; name: string | null }[] | null } | null,
): void {
  if (found?.appliances) names = new Map(found.appliances.map((one) => [one.appliance_id, one.name]));
}

function fetchNames(): void {
  watch ??= graphqlClient.watchQuery(options).subscribe(({ data, error }) => {
    if (error) {
      // After an error, end the subscription, so that the next card sends a new request.
      watch?.unsubscribe();
      watch = undefined;
    }
    storeNames((data as Parameters<typeof storeNames>[0]) ?? null);
    for (const listener of listeners) listener();
  });
}

function subscribeToNames(listener: () => void) {
  listeners.add(listener);
  fetchNames();
  return () => {
    listeners.delete(listener);
    if (listeners.size > 0) return;
    watch?.unsubscribe();
    watch = undefined;
  };
}

const ignore = () => () => undefined;

/**
 * Returns the name of what a recipe's food is cooked in, for example a grill. All cards share one cache query, because
 * a query for each card would take a slow phone longer than the rendering.
 */
export function useRecipeApplianceName(id: string | undefined): string | undefined {
  const getName = () => {
    if (!id) return undefined;
    if (!names) storeNames(graphqlClient.readQuery(options));
    return names?.get(id) ?? undefined;
  };
  return useSyncExternalStore(id ? subscribeToNames : ignore, getName, getName);
}
