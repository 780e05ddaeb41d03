import { useCallback, useState } from 'react';
import { useAppDispatch } from '@/state/access/hooks';
import type { PromiseAction } from '@/state/access/promiseAction';

/**
 * Returns a function that sends one request for each payload, all at the same time, and waits for the results. A failed
 * request doesn't affect the others.
 */
export function useWorkerMutationAll<Payload, Result>(
  create: (payload: Payload) => PromiseAction<Payload, Result>,
) {
  const dispatch = useAppDispatch();
  const [isLoading, setLoading] = useState(false);
  const mutate = useCallback(
    async (payloads: readonly Payload[]) => {
      setLoading(true);
      try {
        const results = await Promise.allSettled(payloads.map((payload) => dispatch(create(payload))));
        return payloads.map((payload, index) => ({
          payload,
          result: results[index] as PromiseSettledResult<Result>,
        }));
      } finally {
        setLoading(false);
      }
    },
    [create, dispatch],
  );
  return { mutate, isLoading };
}
