import { useSyncExternalStore } from 'react';
import { graphqlClient } from '@/cloud/graphql/client';
import { GetAppliancesDocument } from '@/cloud/graphql/documents/ratings';

const options = { query: GetAppliancesDocument } as const;

let names: ReadonlyMap<string, string | null> | undefined;
let watch: { unsubscribe(): void } | undefined;
const listeners = new Set<() => void>();

function keep(found: { appliances: { appliance_id: string; name: string | null }[] | null } | null): void {
  if (found?.appliances) names = new Map(found.appliances.map((one) => [one.appliance_id, one.name]));
}

function ask(): void {
  watch ??= graphqlClient.watchQuery(options).subscribe(({ data, error }) => {
    if (error) {
      // The next card asks again.
      watch?.unsubscribe();
      watch = undefined;
    }
    keep((data as Parameters<typeof keep>[0]) ?? null);
    for (const listener of listeners) listener();
  });
}

function follow(listener: () => void) {
  listeners.add(listener);
  ask();
  return () => {
    listeners.delete(listener);
    if (listeners.size > 0) return;
    watch?.unsubscribe();
    watch = undefined;
  };
}

const ignore = () => () => undefined;

/**
 * What a recipe's food is cooked in, as a grill, by its id. All cards share one question to the cache: to ask for each takes a
 * slow phone longer than most of the drawing.
 */
export function useApplianceName(id: string | undefined): string | undefined {
  const getName = () => {
    if (!id) return undefined;
    if (!names) keep(graphqlClient.readQuery(options));
    return names?.get(id) ?? undefined;
  };
  return useSyncExternalStore(id ? follow : ignore, getName, getName);
}
