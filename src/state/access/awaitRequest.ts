import type { RootState } from '@/state/slices';
import { getStore } from './store';

interface Request {
  loading: boolean;
  error?: unknown;
}

/**
 * Returns a promise that resolves when the running request succeeds and rejects if it fails. `read` selects the
 * request's state.
 */
export function awaitRequest(read: (state: RootState) => Request): Promise<void> {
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
