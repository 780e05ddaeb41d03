import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect, useEffectEvent, useRef } from 'react';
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

/** Answers whether the view is seen. */
export function useSight({ onLeave, onReturn }: Sight): () => boolean {
  const screen = useContext(NavigationContext);
  const tell = useEffectEvent(onLeave);
  const tellReturn = useEffectEvent(onReturn);
  // Below another page it was left already, and what is written by now is written there.
  const isSeen = useRef(false);
  useEffect(() => {
    isSeen.current = screen?.isFocused() ?? true;
    const leave = () => {
      if (isSeen.current) tell();
      isSeen.current = false;
    };
    const stops = [
      screen?.addListener('blur', leave),
      screen?.addListener('focus', () => {
        isSeen.current = true;
        tellReturn();
      }),
      onAppStateChange((state) => {
        if (state !== 'background' || !isSeen.current) return;
        tell();
        // The app comes back to it without a word of the screen.
        tellReturn();
      }),
    ];
    return () => {
      for (const stop of stops) stop?.();
      leave();
    };
  }, [screen]);
  return () => isSeen.current;
}
