import { useState } from 'react';
import type { PromiseState } from '@/state/access/promiseState';

type Mirror<Data, Failure> = Pick<PromiseState<Data, Failure>, 'loading' | 'data' | 'error'>;

const initialMirror = { loading: false, data: null, error: null };

/**
 * Returns the state of the requests that ran since the screen opened. Earlier results are ignored. A result stays
 * visible even if the slice resets the request's state.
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
    // Stop loading if the request has ended without data and without an error.
    else if (mirror.loading) setMirror(initialMirror);
  }
  return mirror;
}
