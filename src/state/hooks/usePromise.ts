import { useState } from 'react';
import type { PromiseState } from '@/state/access/promiseState';

type Mirror<Data, Failure> = Pick<PromiseState<Data, Failure>, 'loading' | 'data' | 'error'>;

const initialMirror = { loading: false, data: null, error: null };

/**
 * What became of the requests that ran since the screen opened. A result from before doesn't count, and one that was
 * seen stays when the sub-state is reset.
 */
export function usePromise<Data, Failure>(
  promiseState: Partial<PromiseState<Data, Failure>> | undefined,
): Mirror<Data, Failure> {
  const { loading, data, error }: Mirror<Data, Failure> = { ...initialMirror, ...promiseState };
  const [seen, setSeen] = useState({ loading, data, error });
  const [mirror, setMirror] = useState<Mirror<Data, Failure>>(initialMirror);

  if (loading !== seen.loading || data !== seen.data || error !== seen.error) {
    setSeen({ loading, data, error });
    if (loading) setMirror({ loading: true, data: null, error: null });
    else if (data) setMirror({ loading: false, data, error: null });
    else if (error) setMirror({ loading: false, data: null, error });
    // A request that ended without a word has ended all the same.
    else if (mirror.loading) setMirror(initialMirror);
  }
  return mirror;
}
