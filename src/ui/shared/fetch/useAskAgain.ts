import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect, useEffectEvent } from 'react';
import { getBackoffDelay } from '@/base/backoff';
import { getAppState, onAppStateChange } from '@/platform/appState';
import { isOffline, onBackOnline } from '@/platform/network/backOnline';

/** A person who has been away for less misses little. */
const FRESH_MS = 60_000;
const FIRST_PAUSE_MS = 5000;
const LONGEST_PAUSE_MS = 60_000;

/**
 * Asks again for what a view shows when somebody comes back to its screen, to the app or to a connection, if the last answer is older
 * than a minute. Where `load` answers with a promise that fails, it is asked again with growing pauses while somebody looks, and at
 * once by the next return. The view has asked by itself when it was first drawn.
 */
export function useAskAgain(load: () => unknown, isWanted = true): void {
  const screen = useContext(NavigationContext);
  const ask = useEffectEvent(load);
  useEffect(() => {
    if (!isWanted) return;
    let answeredAt = Date.now();
    let isAsking = false;
    let isOver = false;
    let failures = 0;
    let nextTry: ReturnType<typeof setTimeout> | undefined;

    async function comeBack() {
      const isSeen = getAppState() !== 'background' && (screen?.isFocused() ?? true);
      // Somebody may have set the phone's clock back.
      const isFresh = Math.abs(Date.now() - answeredAt) < FRESH_MS;
      if (!isSeen || isFresh || isAsking || isOffline()) return;
      clearTimeout(nextTry);
      isAsking = true;
      try {
        await ask();
        answeredAt = Date.now();
        failures = 0;
      } catch {
        // What is there stays. A phone that has just woken up may believe for a while in a network that is gone.
        const pause = { attempt: failures, baseDelay: FIRST_PAUSE_MS, maxDelay: LONGEST_PAUSE_MS };
        failures += 1;
        if (!isOver) nextTry = setTimeout(comeBack, getBackoffDelay(pause));
      } finally {
        isAsking = false;
      }
    }

    const stops = [
      screen?.addListener('focus', () => void comeBack()),
      onAppStateChange((state) => state === 'active' && void comeBack()),
      onBackOnline(() => void comeBack()),
    ];
    return () => {
      isOver = true;
      clearTimeout(nextTry);
      for (const stop of stops) stop?.();
    };
  }, [screen, isWanted]);
}
