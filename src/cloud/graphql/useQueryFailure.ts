import { type RetryState, useRetryOnFailure } from '@/ui/shared/fetch/useRetryOnFailure';

interface Query {
  loading: boolean;
  error?: unknown;
  refetch: () => Promise<unknown>;
}

/** Returns a query's failure until the query succeeds. The query is retried while the screen is in use. */
export function useQueryFailure({ loading, error, refetch }: Query): RetryState | undefined {
  return useRetryOnFailure({
    isLoading: loading,
    hasFailed: !!error,
    load: () => refetch().catch(() => undefined),
  });
}
