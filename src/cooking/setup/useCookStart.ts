import { useState } from 'react';
import { APP_ERROR, getPromiseError, type PromiseError } from '@/base/errors';
import { tellOfFailures } from '@/cooking/presets/tellOfFailures';
import { getStore } from '@/state/access/store';
import { deviceActionCreators, type StartCook } from '@/state/device/actions';
import { useIsShown } from '@/ui/shared/useIsShown';
import { useLateStarts } from './useLateStarts';

interface Wish {
  cook: unknown;
  onStarted: (sessionId: string) => unknown;
}

/** Starts one cook after the other, and says why one hasn't started also to a person who has left. */
export function useCookStart() {
  const isShown = useIsShown();
  const [isStarting, setStarting] = useState(false);
  const [error, setError] = useState<PromiseError>();
  const [wishes, setWishes] = useState<readonly Wish[]>([]);
  const attempts = useLateStarts({
    foods: wishes,
    describe: ({ cook }) => cook,
    isStarting,
    onBegun([begun]) {
      setError(undefined);
      begun?.food.onStarted(begun.sessionId);
    },
  });

  /** `prepare` works out the cook with what is known now. By `cook`, its place and its settings, a second try is known. */
  async function start(prepare: () => Promise<StartCook>, onStarted: Wish['onStarted'], cook: unknown) {
    if (isStarting) return;
    setError(undefined);
    setStarting(true);
    const wish = { cook, onStarted };
    setWishes([wish]);
    const starts = attempts.begin([wish], [wish]);
    async function send() {
      const [{ sessionId, insteadOf } = {}] = starts;
      const order = { ...(await prepare()), sessionId, insteadOf };
      return await getStore().dispatch(deviceActionCreators.startCookPromise(order));
    }
    try {
      const { sessionId } = await send().catch((reason) => {
        attempts.fail(starts);
        throw reason;
      });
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
