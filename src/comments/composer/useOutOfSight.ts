import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect, useEffectEvent } from 'react';
import { onAppStateChange } from '@/platform/appState';

/**
 * Tells whenever the view is left, its screen or the app. From then on the phone may close the app without a word, and when somebody
 * signs out, the person has gone before the view.
 */
export function useOutOfSight(listener: () => void): void {
  const screen = useContext(NavigationContext);
  const tell = useEffectEvent(listener);
  useEffect(() => {
    const stops = [
      screen?.addListener('blur', () => tell()),
      onAppStateChange((state) => state === 'background' && tell()),
    ];
    return () => {
      for (const stop of stops) stop?.();
      tell();
    };
  }, [screen]);
}
