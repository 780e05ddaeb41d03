import { type Failure, useFailure } from '@/ui/shared/fetch/useFailure';

interface Query {
  loading: boolean;
  error?: unknown;
  refetch: () => Promise<unknown>;
}

/** Whether a query has failed, until it is answered. It is asked again while somebody looks at the screen. */
export function useQueryFailure({ loading, error, refetch }: Query): Failure | undefined {
  return useFailure({
    isLoading: loading,
    hasFailed: !!error,
    load: () => refetch().catch(() => undefined),
  });
}
