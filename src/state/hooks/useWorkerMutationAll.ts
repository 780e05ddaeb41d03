import { useCallback, useState } from 'react';
import { useAppDispatch } from '@/state/access/hooks';
import type { PromiseAction } from '@/state/access/promiseAction';

/** Sends a request for each payload at once and answers when all are settled. One that fails doesn't fail the others. */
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
