import { useState } from 'react';
import { APP_ERROR, getPromiseError, type PromiseError } from '@/base/errors';
import { showStartFailures } from '@/cooking/presets/showStartFailures';
import { getStore } from '@/state/access/store';
import { deviceActionCreators, type StartCookCommand } from '@/state/device/actions';
import { useIsMounted } from '@/ui/shared/useIsMounted';
import { useLateStarts } from './useLateStarts';

interface StartRequest {
  cook: unknown;
  onStarted: (sessionId: string) => unknown;
}

/**
 * Returns a function that starts a cook, and the state of the start. Only one cook can be starting at a time. If the
 * start fails after the user has left the page, a message appears.
 */
export function useCookStart() {
  const isShown = useIsMounted();
  const [isStarting, setStarting] = useState(false);
  const [error, setError] = useState<PromiseError>();
  const [requests, setRequests] = useState<readonly StartRequest[]>([]);
  const attempts = useLateStarts({
    foods: requests,
    describe: ({ cook }) => cook,
    isStarting,
    onLateStart([startedCook]) {
      setError(undefined);
      startedCook?.food.onStarted(startedCook.sessionId);
    },
  });

  /**
   * `prepare` returns the cook, based on the latest data. `cook` identifies it, for example by its settings. If `cook`
   * is the same as before, the start is a retry and reuses the cook's id.
   */
  async function start(
    prepare: () => Promise<StartCookCommand>,
    onStarted: StartRequest['onStarted'],
    cook: unknown,
  ) {
    if (isStarting) return;
    setError(undefined);
    setStarting(true);
    const request = { cook, onStarted };
    setRequests([request]);
    const starts = attempts.begin([request], [request]);
    async function send() {
      const [{ sessionId, insteadOf } = {}] = starts;
      const startCommand = { ...(await prepare()), sessionId, insteadOf };
      return await getStore().dispatch(deviceActionCreators.startCookPromise(startCommand));
    }
    try {
      const { sessionId } = await send().catch((reason) => {
        attempts.fail(starts);
        throw reason;
      });
      await onStarted(sessionId);
    } catch (reason) {
      const failure = getPromiseError(reason);
      // Show no error for a cancelled request: the user already knows the reason.
      if (failure.code === APP_ERROR.REQUEST_CANCELED) return;
      setError(failure);
      if (!isShown()) showStartFailures(1);
    } finally {
      setStarting(false);
    }
  }
  return { start, isStarting, error };
}
