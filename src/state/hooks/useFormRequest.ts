import { useState } from 'react';
import type { PromiseState } from '@/state/access/promiseState';

type Outcome<Data, Failure> = Pick<PromiseState<Data, Failure>, 'data' | 'error'>;

/**
 * Returns the state of the request that this form has sent. The same form may also be open on another screen, whose
 * requests are ignored.
 */
export function useFormRequest<Data, Failure>(
  promiseState: Partial<PromiseState<Data, Failure>> | undefined,
) {
  const { loading = false, data = null, error = null } = promiseState ?? {};
  const [outcome, setOutcome] = useState<Outcome<Data, Failure> | 'awaited'>();
  if (outcome === 'awaited' && !loading) setOutcome({ data, error });
  const own = outcome === 'awaited' ? undefined : outcome;
  return {
    /** Also true while another form's request is running: only one can run at a time. */
    loading,
    data: own?.data ?? null,
    error: own?.error,
    /** Does nothing while a request is running. */
    send(sendRequest: () => unknown) {
      if (loading) return;
      sendRequest();
      setOutcome('awaited');
    },
  };
}
