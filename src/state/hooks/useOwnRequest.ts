import { useState } from 'react';
import type { PromiseState } from '@/state/access/promiseState';

type Outcome<Data, Failure> = Pick<PromiseState<Data, Failure>, 'data' | 'error'>;

/**
 * What became of the request that a form has sent. The same form may lie open further up, and what is sent there says nothing of
 * the text that waits here.
 */
export function useOwnRequest<Data, Failure>(promiseState: Partial<PromiseState<Data, Failure>> | undefined) {
  const { loading = false, data = null, error = null } = promiseState ?? {};
  const [outcome, setOutcome] = useState<Outcome<Data, Failure> | 'awaited'>();
  if (outcome === 'awaited' && !loading) setOutcome({ data, error });
  const own = outcome === 'awaited' ? undefined : outcome;
  return {
    /** Also while another one is on its way: there is one at a time. */
    loading,
    data: own?.data ?? null,
    error: own?.error,
    /** Does nothing while another one is on its way. */
    send(ask: () => unknown) {
      if (loading) return;
      ask();
      setOutcome('awaited');
    },
  };
}
