import type { RootState } from '@/state/slices';
import { getStore } from './store';

interface Request {
  loading: boolean;
  error?: unknown;
}

/** Settles with a request that is under way and whose end a worker writes into the store: fails if that failed. */
export function untilSettled(read: (state: RootState) => Request): Promise<void> {
  const { getState, subscribe } = getStore();
  return new Promise((resolve, reject) => {
    function check() {
      const { loading, error } = read(getState());
      if (loading) return;
      stop();
      if (error) reject(error);
      else resolve();
    }
    const stop = subscribe(check);
    check();
  });
}
