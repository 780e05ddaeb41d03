import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect, useEffectEvent, useRef } from 'react';
import { getAppState, onAppStateChange } from '@/platform/appState';
import { onBackOnline } from '@/platform/network/backOnline';

/** Who has been away for less misses little. */
const FRESH_MS = 60_000;

/**
 * Asks again for what a view shows when somebody comes back to its screen, to the app or to a connection, if the last answer is older
 * than a minute. Where `load` answers with a promise that fails, the next return asks at once. The view has asked by itself when it
 * was first drawn.
 */
export function useAskAgain(load: () => unknown, isWanted = true): void {
  const screen = useContext(NavigationContext);
  const answeredAt = useRef(0);
  const isAsking = useRef(false);

  const ask = useEffectEvent(async () => {
    const isSeen = getAppState() !== 'background' && (screen?.isFocused() ?? true);
    // Somebody may have set the phone's clock back.
    const isFresh = Math.abs(Date.now() - answeredAt.current) < FRESH_MS;
    if (!isSeen || isFresh || isAsking.current) return;
    isAsking.current = true;
    try {
      await load();
      answeredAt.current = Date.now();
    } catch {
      // What is there stays.
    } finally {
      isAsking.current = false;
    }
  });
  useEffect(() => {
    if (!isWanted) return;
    answeredAt.current = Date.now();
    const stops = [
      screen?.addListener('focus', () => void ask()),
      onAppStateChange((state) => state === 'active' && void ask()),
      onBackOnline(() => void ask()),
    ];
    return () => {
      for (const stop of stops) stop?.();
    };
  }, [screen, isWanted]);
}
