import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect, useEffectEvent } from 'react';
import { getBackoffDelay } from '@/base/backoff';
import { getAppState, onAppStateChange } from '@/platform/appState';
import { isOffline, onBackOnline } from '@/platform/network/backOnline';

/** Responses younger than this count as current, in ms. */
const FRESH_MS = 60_000;
const FIRST_PAUSE_MS = 5000;
const LONGEST_PAUSE_MS = 60_000;

/**
 * Repeats a view's request when the user returns to the screen or to the app, or when the phone is online again. Does
 * nothing if the last response is younger than a minute. The view must send its first request itself. If `load` returns
 * a promise that rejects, `load` is called again: with growing pauses while the screen is visible, and at once on the
 * next return.
 */
export function useRefreshOnReturn(load: () => unknown, isEnabled = true): void {
  const screen = useContext(NavigationContext);
  const sendRequest = useEffectEvent(load);
  useEffect(() => {
    if (!isEnabled) return;
    let refreshedAt = Date.now();
    let isLoading = false;
    let isOver = false;
    let failures = 0;
    let retryTimer: ReturnType<typeof setTimeout> | undefined;

    async function refreshIfOld() {
      const isSeen = getAppState() !== 'background' && (screen?.isFocused() ?? true);
      // Compare the absolute difference, because the user may have set the phone's clock back.
      const isFresh = Math.abs(Date.now() - refreshedAt) < FRESH_MS;
      if (!isSeen || isFresh || isLoading || isOffline()) return;
      clearTimeout(retryTimer);
      isLoading = true;
      try {
        await sendRequest();
        refreshedAt = Date.now();
        failures = 0;
      } catch {
        // Keep the current content and retry. A phone that has just woken up may report a connection that no longer
        // exists.
        const pause = { attempt: failures, baseDelay: FIRST_PAUSE_MS, maxDelay: LONGEST_PAUSE_MS };
        failures += 1;
        if (!isOver) retryTimer = setTimeout(refreshIfOld, getBackoffDelay(pause));
      } finally {
        isLoading = false;
      }
    }

    const stops = [
      screen?.addListener('focus', () => void refreshIfOld()),
      onAppStateChange((state) => state === 'active' && void refreshIfOld()),
      onBackOnline(() => void refreshIfOld()),
    ];
    return () => {
      isOver = true;
      clearTimeout(retryTimer);
      for (const stop of stops) stop?.();
    };
  }, [screen, isEnabled]);
}
