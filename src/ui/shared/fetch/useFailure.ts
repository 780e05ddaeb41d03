import { NavigationContext } from '@react-navigation/native';
import {
  useCallback,
  useContext,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
  useSyncExternalStore,
} from 'react';
import { getBackoffDelay } from '@/base/backoff';
import { useIsActive } from '@/platform/appState/useIsActive';
import { useAppSelector } from '@/state/access/hooks';
import { isInternetReachableSelector } from '@/state/network/selectors';

const FIRST_PAUSE_MS = 5000;
/** Somebody is looking, and waits. */
const LONGEST_PAUSE_MS = 60_000;

interface Request {
  isLoading: boolean;
  /** May be forgotten while the next try runs. */
  hasFailed: boolean;
  load: () => unknown;
}

/** What a `LoadFailure` takes. */
export interface Failure {
  isRetrying: boolean;
  onRetry: () => void;
}

/**
 * Whether what a view shows couldn't be loaded: from the failure until there is an answer, also while it is asked for again.
 * It is while somebody looks at the screen, with growing pauses, and at once when the internet or the person is back.
 */
export function useFailure({ isLoading, hasFailed, load }: Request): Failure | undefined {
  // The store may still hold the failure of an earlier visit, which ends with this visit's first request.
  const [last, setLast] = useState<'earlier' | 'failed' | undefined>(
    hasFailed && !isLoading ? 'earlier' : undefined,
  );
  const now = isLoading ? (last === 'failed' ? last : undefined) : hasFailed ? (last ?? 'failed') : undefined;
  if (now !== last) setLast(now);
  const isMissing = !!now;

  const isOffline = useAppSelector(isInternetReachableSelector) === false;
  // Where nothing is missing, pages that open over this one needn't draw it.
  const isSeen = useIsSeen(isMissing);
  const canAsk = isSeen && !isOffline;
  const wasAble = useRef(canAsk);
  const isBack = useRef(false);
  const [tries, setTries] = useState(0);
  if (!isMissing && tries > 0) setTries(0);
  const ask = useEffectEvent(() => void load());
  useEffect(() => {
    // Also after a try that began before, and still fails.
    isBack.current = canAsk && (isBack.current || !wasAble.current);
    wasAble.current = canAsk;
    if (isLoading) return;
    const isDue = isBack.current;
    isBack.current = false;
    if (!isMissing || !canAsk) return;
    if (isDue) ask();
    // The pauses had grown for what was the matter then.
    if (isDue && tries > 0) return setTries(0);
    // Not every request tells that it runs: the next try is due in any case.
    const pause = { attempt: tries, baseDelay: FIRST_PAUSE_MS, maxDelay: LONGEST_PAUSE_MS };
    const timer = setTimeout(() => {
      setTries(tries + 1);
      ask();
    }, getBackoffDelay(pause));
    return () => clearTimeout(timer);
  }, [isMissing, isLoading, canAsk, tries]);

  const retry = useCallback(() => void load(), [load]);
  return isMissing ? { isRetrying: isLoading, onRetry: retry } : undefined;
}

/** Whether somebody looks at the screen that the view stands in, if it stands in one and that makes a difference. */
function useIsSeen(isAsked: boolean): boolean {
  const screen = useContext(NavigationContext);
  const subscribe = useCallback(
    (onChange: () => void) => {
      const stops = [screen?.addListener('focus', onChange), screen?.addListener('blur', onChange)];
      return () => {
        for (const stop of stops) stop?.();
      };
    },
    [screen],
  );
  const isFocused = () => !isAsked || (screen?.isFocused() ?? true);
  const isOnTop = useSyncExternalStore(subscribe, isFocused, isFocused);
  return useIsActive() && isOnTop;
}
