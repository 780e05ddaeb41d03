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
import { useIsAppActive } from '@/platform/appState/useIsAppActive';
import { useAppSelector } from '@/state/access/hooks';
import { isInternetReachableSelector } from '@/state/network/selectors';

const FIRST_PAUSE_MS = 5000;
/** Longest pause between two attempts, in ms. The pauses stop growing here, because the user is waiting. */
const LONGEST_PAUSE_MS = 60_000;

interface Request {
  isLoading: boolean;
  /** Whether the last attempt has failed. May be false again while the next one is running. */
  hasFailed: boolean;
  load: () => unknown;
}

/** Properties of a `LoadFailure`. */
export interface RetryState {
  isRetrying: boolean;
  onRetry: () => void;
}

/**
 * Repeats a view's failed request, with growing pauses while the screen is visible. Repeats it at once when the user
 * returns or the phone is online again. Returns properties for a `LoadFailure` until a request succeeds. Returns
 * undefined if there is no failure.
 */
export function useRetryOnFailure({ isLoading, hasFailed, load }: Request): RetryState | undefined {
  // The store may still contain the failure of an earlier visit to the screen. This is shown until the first request of
  // this visit starts.
  const [last, setLast] = useState<'earlier' | 'failed' | undefined>(
    hasFailed && !isLoading ? 'earlier' : undefined,
  );
  const now = isLoading ? (last === 'failed' ? last : undefined) : hasFailed ? (last ?? 'failed') : undefined;
  if (now !== last) setLast(now);
  const isMissing = !!now;

  const isOffline = useAppSelector(isInternetReachableSelector) === false;
  // Follow the screen's visibility only while a request has failed. Otherwise the view would render again each time
  // another page covers it.
  const isSeen = useIsSeen(isMissing);
  const canRequest = isSeen && !isOffline;
  const couldRequest = useRef(canRequest);
  const hasReturned = useRef(false);
  const [attempts, setAttempts] = useState(0);
  if (!isMissing && attempts > 0) setAttempts(0);
  const sendRequest = useEffectEvent(() => void load());
  useEffect(() => {
    // If a request is running when the user returns, remember the return: that request may still fail and must then be
    // repeated at once.
    hasReturned.current = canRequest && (hasReturned.current || !couldRequest.current);
    couldRequest.current = canRequest;
    if (isLoading) return;
    const hasJustReturned = hasReturned.current;
    hasReturned.current = false;
    if (!isMissing || !canRequest) return;
    if (hasJustReturned) sendRequest();
    // After a return, begin with short pauses again, because the earlier problem may be solved.
    if (hasJustReturned && attempts > 0) return setAttempts(0);
    // Always schedule the next attempt, because not every request reports that it is running.
    const pause = { attempt: attempts, baseDelay: FIRST_PAUSE_MS, maxDelay: LONGEST_PAUSE_MS };
    const timer = setTimeout(() => {
      setAttempts(attempts + 1);
      sendRequest();
    }, getBackoffDelay(pause));
    return () => clearTimeout(timer);
  }, [isMissing, isLoading, canRequest, attempts]);

  const retry = useCallback(() => void load(), [load]);
  return isMissing ? { isRetrying: isLoading, onRetry: retry } : undefined;
}

/**
 * Whether the screen that contains the view is visible. With `isFocusNeeded` false, ignores other screens that cover
 * it, so that they don't render the view again.
 */
function useIsSeen(isFocusNeeded: boolean): boolean {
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
  const isFocused = () => !isFocusNeeded || (screen?.isFocused() ?? true);
  const isOnTop = useSyncExternalStore(subscribe, isFocused, isFocused);
  return useIsAppActive() && isOnTop;
}
