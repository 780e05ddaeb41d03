import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect, useEffectEvent } from 'react';
import { onAppStateChange } from '@/platform/appState';

interface Sight {
  /**
   * The view is left, its screen or the app. From then on the phone may close the app without a word, and when somebody signs out, the
   * person has gone before the view.
   */
  onLeave: () => void;
  /** Its screen is on top again, or for the first time. The same page may have been open above it. */
  onReturn: () => void;
}

export function useSight({ onLeave, onReturn }: Sight): void {
  const screen = useContext(NavigationContext);
  const tell = useEffectEvent(onLeave);
  const tellReturn = useEffectEvent(onReturn);
  useEffect(() => {
    const stops = [
      screen?.addListener('blur', () => tell()),
      screen?.addListener('focus', () => tellReturn()),
      onAppStateChange((state) => state === 'background' && tell()),
    ];
    return () => {
      for (const stop of stops) stop?.();
      tell();
    };
  }, [screen]);
}
