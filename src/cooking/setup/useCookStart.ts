import { useState } from 'react';
import { APP_ERROR, getPromiseError, type PromiseError } from '@/base/errors';
import { tellOfFailures } from '@/cooking/presets/tellOfFailures';
import { getStore } from '@/state/access/store';
import { deviceActionCreators, type StartCook } from '@/state/device/actions';
import { useIsShown } from '@/ui/shared/useIsShown';

/** Starts one cook after the other, and says why one hasn't started also to a person who has left. */
export function useCookStart() {
  const isShown = useIsShown();
  const [isStarting, setStarting] = useState(false);
  const [error, setError] = useState<PromiseError>();

  /** `prepare` works out the cook with what is known now. */
  async function start(prepare: () => Promise<StartCook>, onStarted: (sessionId: string) => unknown) {
    if (isStarting) return;
    setError(undefined);
    setStarting(true);
    try {
      const { sessionId } = await getStore().dispatch(deviceActionCreators.startCookPromise(await prepare()));
      await onStarted(sessionId);
    } catch (reason) {
      const failure = getPromiseError(reason);
      // The person has been told why.
      if (failure.code === APP_ERROR.REQUEST_CANCELED) return;
      setError(failure);
      if (!isShown()) tellOfFailures(1);
    } finally {
      setStarting(false);
    }
  }
  return { start, isStarting, error };
}
